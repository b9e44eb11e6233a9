using Trillium.Engine;

namespace Trillium.Board;

/// <summary>How many levels were won on this device, whatever level the player stands on.</summary>
public static class LevelSave
{
    const string Won = "QL_DisplayLevelIndex", Most = "QL_MaxReachedLevelIndex";

    public static int DisplayLevelIndex => Preferences.I.Get(Won, 0);
    public static int MaxReachedLevelIndex => Preferences.I.Get(Most, 0);

    public static void OnWin()
    {
        Preferences.I.Set(Won, DisplayLevelIndex + 1);
        Preferences.I.Set(Most, Math.Max(MaxReachedLevelIndex, DisplayLevelIndex));
    }
}
