using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A layer that moves.</summary>
sealed class LayerView : Image
{
    readonly PlaceLayer layer;

    public LayerView(string picture, PlaceLayer layer) : base(picture)
    {
        this.layer = layer;
        var root = layer.Root / Picture.Size;
        (Anchor, Pivot) = (Anchor.At(root.X, root.Y), root);
    }

    protected override void OnFrame()
    {
        var time = (float)(Game.Clock.Game / layer.Seconds % 1) + layer.Ahead;
        if (layer.Flows)
        {
            time %= 1;
            Position = layer.Way * time;
            Alpha = MathF.Sin(time * MathF.PI);
            return;
        }
        var swing = MathF.Sin(time * MathF.Tau);
        Rotation = layer.Turn * swing;
        Position = layer.Way * swing;
        Alpha = 1 - layer.Fade * (0.5f + 0.5f * swing);
    }
}
