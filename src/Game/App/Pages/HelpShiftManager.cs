using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Opens the help for players.</summary>
public static class HelpShiftManager
{
    /// <summary>Shows the help pages of the support service if possible, or else the game's own help page.</summary>
    public static void ShowFAQs()
    {
        if (Game.Current.Find<ISupportDesk>() is { } desk && desk.Show()) GameEventLog.MayShowAdOnReturn = false;
        else TextPage.Open("Help", "help");
    }
}
