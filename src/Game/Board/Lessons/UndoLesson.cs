using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Has a tile taken, and taken back.</summary>
public sealed class UndoLesson : Tutorial
{
    const float Landing = 0.45f;

    protected override IEnumerator<Wait> Steps()
    {
        var lowest = Level.FreeTiles.MinBy(tile => (tile.ElementPosition.Y, tile.ElementPosition.X))!;
        yield return Wait.For(Take("Tap to select a tile", lowest));
        Canvas.Hide();
        yield return Wait.Seconds(Landing);
        yield return Wait.For(Use("Return the last tile you took by using <color=#2A8201>Undo</color>!", BoosterType.TileReturn));
    }
}
