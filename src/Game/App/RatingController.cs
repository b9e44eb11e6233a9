using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Whether the player has rated the game; who has is not asked again.</summary>
public static class RatingController
{
    public static bool IsRated() => Preferences.I.Get("rate", 0) == 1;
    public static void SetRated() => Preferences.I.Set("rate", 1);

    /// <summary>Opens the game's page in the store it came from.</summary>
    public static void Rate()
    {
        GameEventLog.SessionFlag = false;
        Game.Current.Find<IStorePage>()?.Open();
        SetRated();
    }
}
