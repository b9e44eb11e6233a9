using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Counts the levels that the player has won in the main game mode.</summary>
public static class LevelSave
{
    static readonly Stored<int> winCount = new("QL_DisplayLevelIndex", 0, StorageScope.Account);

    /// <summary>Number of levels won in the main game mode.</summary>
    public static int DisplayLevelIndex => winCount.Value;

    public static void OnWin() => winCount.Value++;
}
