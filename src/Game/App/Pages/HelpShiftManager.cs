using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

public static class HelpShiftManager
{
    /// <summary>Questions and answers: at the support desk where there is one, else on a page of the game's own.</summary>
    public static void ShowFAQs()
    {
        if (Game.Current.Find<ISupportDesk>() is { } desk && desk.Show()) GameEventLog.SessionFlag = false;
        else TextPage.Open("Help", "help");
    }
}
