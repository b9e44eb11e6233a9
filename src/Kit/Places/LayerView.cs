using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows an animated layer of a background scene.</summary>
sealed class LayerView : Image
{
    /// <summary>Minimum numbers of steps. Layers do not move in every frame, because most of them are slow.</summary>
    const float MinStepsPerPeriod = 100, MinStepsPerSecond = 15;
    /// <summary>Number of steps in one period of a glowing layer. Brightness needs fewer steps than movement to look smooth.</summary>
    const float GlowSteps = 24;
    /// <summary>Duration of a twitch, in seconds.</summary>
    const float TwitchTime = 0.3f;

    readonly PlaceLayer layer;
    readonly double stepTime;

    public LayerView(string picture, PlaceLayer layer) : base(picture)
    {
        this.layer = layer;
        stepTime = layer.Motion == LayerMotion.Glows ? layer.Period / GlowSteps : Math.Min(layer.Period / MinStepsPerPeriod, 1 / MinStepsPerSecond);
        var pivot = layer.Pivot / Picture.Size;
        (Anchor, Pivot) = (Anchor.At(pivot.X, pivot.Y), pivot);
    }

    protected override void OnFrame()
    {
        // The phase also shifts the steps, so that fewer layers change in the same frame.
        var seconds = Math.Floor(Game.Clock.Game / stepTime + layer.Phase) * stepTime;
        var progress = (float)((seconds / layer.Period + layer.Phase) % 1);
        var amount = layer.Motion switch
        {
            LayerMotion.Flows => progress,
            LayerMotion.Twitches => MathF.Sin(MathF.Min(1, progress * layer.Period / TwitchTime) * MathF.PI),
            _ => MathF.Sin(progress * MathF.Tau),
        };
        Rotation = layer.Angle * amount;
        Position = layer.Movement * amount;
        if (layer.Motion == LayerMotion.Glows) Alpha = MathF.Max(0, amount);
        else if (layer.Motion == LayerMotion.Flows && layer.Movement != default) Alpha = MathF.Sin(progress * MathF.PI);
    }
}
