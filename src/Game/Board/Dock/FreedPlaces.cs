using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Says why the level stands still, and shows what going on does: the last three tiles hop out of the player's full holder.</summary>
public sealed class FreedPlaces : Box
{
    const int Freed = 3;

    readonly List<Image> tiles = [];

    /// <param name="kinds">The pictures of the tiles in the holder.</param>
    public FreedPlaces(string[] kinds)
    {
        Size = new(740, 330);
        var step = 686f / Math.Max(7, kinds.Length);
        for (var i = 0; i < kinds.Length; i++)
        {
            var x = (i - (kinds.Length - 1) / 2f) * step;
            Insert(i, new Image("level/dock-place") { X = x, Y = 168, Size = new(step * 0.94f, step) });
            tiles.Add(Add(new FoundTile(kinds[i], isNew: false) { X = x, Y = 168, Zoom = 0.55f * step / 98 }));
        }
        Add(new Label("The holder is full!\nFree three slots and go on.", Look.Text with { Size = 42 }) { Y = 286 });
    }

    protected override void OnStart()
    {
        for (var i = 0; i < Math.Min(Freed, tiles.Count); i++) tiles[^(i + 1)].MoveYTo(60, 0.5f).With(Ease.OutBack).After(0.6f + 0.12f * i);
    }
}
