using System.Numerics;

namespace Trillium.Engine;

/// <summary>A particle effect, which starts when it is activated, or after a <see cref="Delay"/>. At its end, it returns to its pool or is
/// destroyed.</summary>
public sealed class Particles(params IEnumerable<Emitter> emitters) : Visual
{
    const float PrewarmStep = 0.1f;

    readonly ParticleCloud[] clouds = [.. emitters.Select(emitter => new ParticleCloud(emitter))];
    /// <summary>Whether an emitter has a burst or a limited duration, unlike in permanent effects.</summary>
    readonly bool isTemporary = emitters.Any(emitter => emitter.Burst > 0 || float.IsFinite(emitter.Seconds));
    Vector2 followOffset;

    /// <summary>Seconds until it starts. Set it after activation, which resets it to 0.</summary>
    public float Delay { get; set; }

    /// <summary>Simulates this many seconds at the start: for permanent effects.</summary>
    public float PrewarmSeconds { get; init; }

    /// <summary>The visual that it follows, or null.</summary>
    public Visual? Followed { get; private set; }

    /// <summary>Follows a visual at this offset. Calls <see cref="Stop"/> when the visual is deactivated.</summary>
    public void Follow(Visual target, Vector2 offset = default)
    {
        (Followed, followOffset) = (target, offset);
        CanvasPosition = target.CanvasPosition + offset;
    }

    /// <summary>Emits no more particles. Existing ones continue.</summary>
    public void Stop()
    {
        foreach (var cloud in clouds) cloud.Stop();
    }

    protected override void OnEnable()
    {
        (Followed, Delay) = (null, 0);
        foreach (var cloud in clouds)
        {
            cloud.Begin();
            for (var seconds = 0f; seconds < PrewarmSeconds; seconds += PrewarmStep) cloud.Step(PrewarmStep, CanvasTransform, Game.Random);
        }
    }

    protected override void OnFrame()
    {
        if (Followed is { IsActive: true }) CanvasPosition = Followed.CanvasPosition + followOffset;
        else if (Followed is not null) Stop();
        Delay -= Game.Clock.Delta;
        if (Delay > 0) return;

        var transform = CanvasTransform;
        var (isOver, isMoving) = (true, false);
        foreach (var cloud in clouds)
        {
            isOver &= !cloud.Step(Game.Clock.Delta, transform, Game.Random);
            isMoving |= cloud.IsMoving;
        }
        if (isTemporary && isMoving) Game.KeepFullFrameRate();
        if (isOver) Pool.I.Return(this);
    }

    protected internal override void Draw(Painter painter)
    {
        painter.IsTransient = true;
        foreach (var cloud in clouds) cloud.Draw(painter);
        painter.IsTransient = false;
    }
}
