using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Four leaves over the guest in a tile. They fly off one after the other.</summary>
public sealed class TileWC : Visual
{
    static readonly Template<Particles> leaves = new("Leaf", () => new Particles(
        new Emitter("effects/leaf")
        {
            Burst = 5, Life = (0.5f, 0.9f), Distance = (0, 20), Speed = (80, 260), Drag = 2, Pull = new(0, 300), Size = (26, 46), Spin = (-300, 300),
        }));

    readonly Stack<Image> pieces = new();

    public TileWC()
    {
        for (var i = 4; i >= 1; i--) pieces.Push(Add(new Image($"level/cover-{i}")));
    }

    public int Count => pieces.Count;

    /// <summary>Lets the next leaf fly.</summary>
    public void Break()
    {
        var piece = pieces.Pop();
        piece.MoveBy(new(0, 60), 0.35f).With(Ease.InQuad);
        piece.TurnBy(pieces.Count % 2 == 0 ? 50 : -50, 0.35f);
        piece.FadeTo(0, 0.35f).Then(() => piece.Destroy());
        Above<LevelController>()!.Particles.PlayParticle(leaves, piece.CanvasArea.Center, order: DrawOrder.Dust);
    }
}
