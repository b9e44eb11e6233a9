using Trillium.Engine;

namespace Trillium.Board;

/// <summary>How many levels the player has won, whatever level the player stands on.</summary>
public static class LevelSave
{
    static readonly Stored<int> won = new("QL_DisplayLevelIndex", 0, Fate.Account);

    public static int DisplayLevelIndex => won.Value;

    public static void OnWin() => won.Value++;
}
