using Trillium.App;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Levels get easier for who keeps losing, and harder for who keeps winning, by the number of tile kinds.</summary>
public static class CustomLevel
{
    const string Losses = "QL_LoseStreak", Wins = "QL_WinStreak";

    public static int LoseStreak => Preferences.I.Get(Losses, 0);
    public static int WinStreak => Preferences.I.Get(Wins, 0);

    /// <summary>By how many kinds the coming level differs from its usual number.</summary>
    public static int StreakTileCount
    {
        get
        {
            var level = GameData.GetCurrentLevel() + 1;
            if (LoseStreak > 0) return -Streak.Read(FirebaseRemoteConfigMgr.LoseStreak).ChangeFor(level, LoseStreak);
            return WinStreak > 0 ? Streak.Read(FirebaseRemoteConfigMgr.WinStreak).ChangeFor(level, WinStreak) : 0;
        }
    }

    public static void OnWin()
    {
        Preferences.I.Set(Losses, 0);
        Preferences.I.Set(Wins, WinStreak + 1);
    }

    public static void OnLose()
    {
        Preferences.I.Set(Losses, LoseStreak + 1);
        Preferences.I.Set(Wins, 0);
    }
}
