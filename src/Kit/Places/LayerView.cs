using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A layer that moves.</summary>
sealed class LayerView : Image
{
    /// <summary>What moves as slowly as most layers do needs no more steps than these, for a whole movement and for a second.</summary>
    const float Steps = 100, StepsPerSecond = 15;
    /// <summary>Light may change by more at once.</summary>
    const float GlowSteps = 24;
    /// <summary>The seconds that a twitch takes.</summary>
    const float TwitchTime = 0.3f;

    readonly PlaceLayer layer;
    readonly double step;

    public LayerView(string picture, PlaceLayer layer) : base(picture)
    {
        this.layer = layer;
        step = layer.Motion == LayerMotion.Glows ? layer.Seconds / GlowSteps : Math.Min(layer.Seconds / Steps, 1 / StepsPerSecond);
        var root = layer.Root / Picture.Size;
        (Anchor, Pivot) = (Anchor.At(root.X, root.Y), root);
    }

    protected override void OnFrame()
    {
        // Neighbours take their steps in different frames, so that little of the window is drawn anew in each.
        var seconds = Math.Floor(Game.Clock.Game / step + layer.Ahead) * step;
        var time = (float)((seconds / layer.Seconds + layer.Ahead) % 1);
        var share = layer.Motion switch
        {
            LayerMotion.Flows => time,
            LayerMotion.Twitches => MathF.Sin(MathF.Min(1, time * layer.Seconds / TwitchTime) * MathF.PI),
            _ => MathF.Sin(time * MathF.Tau),
        };
        Rotation = layer.Turn * share;
        Position = layer.Way * share;
        if (layer.Motion == LayerMotion.Glows) Alpha = MathF.Max(0, share);
        else if (layer.Motion == LayerMotion.Flows && layer.Way != default) Alpha = MathF.Sin(time * MathF.PI);
    }
}
