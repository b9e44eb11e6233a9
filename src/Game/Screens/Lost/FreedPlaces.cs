using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Shows what going on does: the last three tiles hop out of the full dock.</summary>
public sealed class FreedPlaces : Box
{
    const int Freed = 3;
    const float Step = 98;

    static readonly string[] kinds = ["acorn", "acorn", "bee", "bluebell", "blueberry", "butterfly", "bee"];

    readonly List<Image> tiles = [];

    public FreedPlaces()
    {
        Size = new(740, 330);
        for (var i = 0; i < kinds.Length; i++)
        {
            var x = (i - (kinds.Length - 1) / 2f) * Step;
            Insert(i, new Image("level/dock-place") { X = x, Y = 190, Size = new(92, 99) });
            tiles.Add(Add(new FoundTile($"tiles/00-garden/{kinds[i]}", isNew: false) { X = x, Y = 190, Zoom = 0.55f }));
        }
        Add(new Label("Free three places and go on!", Look.Text with { Size = 42 }) { Y = 305 });
    }

    protected override void OnStart()
    {
        for (var i = 0; i < Freed; i++) tiles[^(i + 1)].MoveYTo(75, 0.5f).With(Ease.OutBack).After(0.6f + 0.12f * i);
    }
}
