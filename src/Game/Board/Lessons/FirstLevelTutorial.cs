using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The lesson of the very first level: the player takes two rows of tiles, each of one kind.</summary>
public sealed class FirstLevelTutorial : Tutorial
{
    const string Text = "Match 3 tiles to collect them";

    protected override IEnumerator<Wait> RunSteps()
    {
        yield return Wait.For(AskForTiles(Text, GetRow(0)));
        yield return Wait.For(AskForTiles(Text, GetRow(1)));
    }

    TileBehavior[] GetRow(int y) => [.. Level.Board.Tiles.Where(tile => tile.ElementPosition.Y == y).OrderBy(tile => tile.X)];
}
