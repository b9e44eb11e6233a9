using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>An animated layer.</summary>
sealed class LayerView : Image
{
    /// <summary>Maximum number of steps for one period and for one second. Most layers move so slowly that more would not be visible.</summary>
    const float Steps = 100, StepsPerSecond = 15;
    /// <summary>Steps for one period of a glow, on which larger steps are not visible.</summary>
    const float GlowSteps = 24;
    /// <summary>Duration of a twitch, in seconds.</summary>
    const float TwitchTime = 0.3f;

    readonly PlaceLayer layer;
    readonly double step;

    public LayerView(string picture, PlaceLayer layer) : base(picture)
    {
        this.layer = layer;
        step = layer.Motion == LayerMotion.Glows ? layer.Period / GlowSteps : Math.Min(layer.Period / Steps, 1 / StepsPerSecond);
        var pivot = layer.Pivot / Picture.Size;
        (Anchor, Pivot) = (Anchor.At(pivot.X, pivot.Y), pivot);
    }

    protected override void OnFrame()
    {
        // Layers are updated in different frames, so that only a small part of the window is redrawn in each.
        var seconds = Math.Floor(Game.Clock.Game / step + layer.Phase) * step;
        var time = (float)((seconds / layer.Period + layer.Phase) % 1);
        var amount = layer.Motion switch
        {
            LayerMotion.Flows => time,
            LayerMotion.Twitches => MathF.Sin(MathF.Min(1, time * layer.Period / TwitchTime) * MathF.PI),
            _ => MathF.Sin(time * MathF.Tau),
        };
        Rotation = layer.Angle * amount;
        Position = layer.Movement * amount;
        if (layer.Motion == LayerMotion.Glows) Alpha = MathF.Max(0, amount);
        else if (layer.Motion == LayerMotion.Flows && layer.Movement != default) Alpha = MathF.Sin(time * MathF.PI);
    }
}
