using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>Adapts the difficulty to the player: several wins or losses in a row change the number of tile kinds.</summary>
public static class CustomLevel
{
    static readonly Stored<int> lossesInARow = new("QL_LoseStreak", 0, StorageScope.Account);
    static readonly Stored<int> winsInARow = new("QL_WinStreak", 0, StorageScope.Account);

    public static int LoseStreak => lossesInARow.Value;
    public static int WinStreak => winsInARow.Value;

    /// <summary>Number of tile kinds added to the player's current level; negative to make it easier.</summary>
    public static int StreakTileCount
    {
        get
        {
            var levelNumber = GameData.LevelNumber;
            if (LoseStreak > 0) return -Streak.Parse(FirebaseRemoteConfigMgr.LoseStreak).GetKindCountChange(levelNumber, LoseStreak);
            return WinStreak > 0 ? Streak.Parse(FirebaseRemoteConfigMgr.WinStreak).GetKindCountChange(levelNumber, WinStreak) : 0;
        }
    }

    public static void OnWin()
    {
        lossesInARow.Value = 0;
        winsInARow.Value++;
    }

    public static void OnLose()
    {
        lossesInARow.Value++;
        winsInARow.Value = 0;
    }
}
