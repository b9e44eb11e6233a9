using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Counts the levels that the player has won, independently of the current level.</summary>
public static class LevelSave
{
    static readonly Stored<int> won = new("QL_DisplayLevelIndex", 0, StorageScope.Account);

    /// <summary>Number of levels that the player has won.</summary>
    public static int DisplayLevelIndex => won.Value;

    public static void OnWin() => won.Value++;
}
