using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Levels get easier for players who keep losing, and harder for players who keep winning, by the number of tile kinds.</summary>
public static class CustomLevel
{
    static readonly Stored<int> losses = new("QL_LoseStreak", 0, Fate.Account);
    static readonly Stored<int> wins = new("QL_WinStreak", 0, Fate.Account);

    public static int LoseStreak => losses.Value;
    public static int WinStreak => wins.Value;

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
        losses.Value = 0;
        wins.Value++;
    }

    public static void OnLose()
    {
        losses.Value++;
        wins.Value = 0;
    }
}
