using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The lesson on the undo booster: the player takes a tile and returns it to the board.</summary>
public sealed class UndoLesson : Tutorial
{
    const float LandingTime = 0.45f;

    protected override IEnumerator<Wait> RunSteps()
    {
        var lowest = Level.FreeTiles.MinBy(tile => (tile.ElementPosition.Y, tile.ElementPosition.X))!;
        yield return Wait.For(AskForTiles("Tap to select a tile", lowest));
        Canvas.Hide();
        yield return Wait.Seconds(LandingTime);
        yield return Wait.For(AskForBooster("Return the last tile in the holder by using <color=#2A8201>Undo</color>!", BoosterType.TileReturn));
    }
}
