using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Counts all levels that the player has won, independently of the number of the current level.</summary>
public static class LevelSave
{
    static readonly Stored<int> winCount = new("QL_DisplayLevelIndex", 0, StorageScope.Account);

    /// <summary>Number of levels that the player has won.</summary>
    public static int DisplayLevelIndex => winCount.Value;

    public static void OnWin() => winCount.Value++;
}
