using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Adapts the number of tile kinds to the player: fewer after several losses in a row, more after several wins.</summary>
public static class CustomLevel
{
    static readonly Stored<int> losses = new("QL_LoseStreak", 0, StorageScope.Account);
    static readonly Stored<int> wins = new("QL_WinStreak", 0, StorageScope.Account);

    public static int LoseStreak => losses.Value;
    public static int WinStreak => wins.Value;

    /// <summary>Number of tile kinds added to the next level; negative if it gets easier.</summary>
    public static int StreakTileCount
    {
        get
        {
            var level = GameData.GetCurrentLevel() + 1;
            if (LoseStreak > 0) return -Streak.Parse(FirebaseRemoteConfigMgr.LoseStreak).ChangeFor(level, LoseStreak);
            return WinStreak > 0 ? Streak.Parse(FirebaseRemoteConfigMgr.WinStreak).ChangeFor(level, WinStreak) : 0;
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
