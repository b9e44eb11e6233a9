using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Whether the player has rated the game; who has is not asked again.</summary>
public static class RatingController
{
    static readonly Stored<bool> isRated = new("rate", false, Fate.Device);

    public static bool IsRated() => isRated.Value;
    public static void SetRated() => isRated.Value = true;

    /// <summary>Opens the game's page in the store it came from.</summary>
    public static void Rate()
    {
        GameEventLog.SessionFlag = false;
        Game.Current.Find<IStorePage>()?.Open();
        SetRated();
    }
}
