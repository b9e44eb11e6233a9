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
        var time = (float)((Game.Clock.Game / layer.Seconds + layer.Ahead) % 1);
        var share = layer.Flows ? time : MathF.Sin(time * MathF.Tau);
        Rotation = layer.Turn * share;
        Position = layer.Way * share;
        if (layer.Flows && layer.Way != default) Alpha = MathF.Sin(time * MathF.PI);
    }
}
