using System.Numerics;

namespace Trillium.Engine;

/// <summary>Small pictures thrown from its place; they stay behind when it moves on. It begins when it comes to life and leaves when the
/// last has gone: back to its pool, or for good. No frame of it asks for memory.</summary>
public sealed class Particles(params IEnumerable<Emitter> emitters) : Visual
{
    const float LeadStep = 0.1f;

    readonly ParticleCloud[] clouds = [.. emitters.Select(emitter => new ParticleCloud(emitter))];
    /// <summary>Whether it is thrown at once, unlike what is always in the air.</summary>
    readonly bool isBurst = emitters.Any(emitter => emitter.Burst > 0 || float.IsFinite(emitter.Seconds));
    Vector2 aside;

    /// <summary>Seconds until it begins.</summary>
    public float Delay { get; set; }

    /// <summary>This many seconds of it seem to have passed when it begins: for what is always in the air.</summary>
    public float Lead { get; init; }

    /// <summary>What it keeps to, if anything.</summary>
    public Visual? Followed { get; private set; }

    /// <summary>Keeps to a thing, or this far beside it, and stops with it.</summary>
    public void Follow(Visual target, Vector2 offset = default)
    {
        (Followed, aside) = (target, offset);
        CanvasPosition = target.CanvasPosition + offset;
    }

    /// <summary>Throws nothing more; what is in the air flies on.</summary>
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
            for (var passed = 0f; passed < Lead; passed += LeadStep) cloud.Step(LeadStep, Place, Game.Random);
        }
    }

    protected override void OnFrame()
    {
        if (Followed is { IsActive: true }) CanvasPosition = Followed.CanvasPosition + aside;
        else if (Followed is not null) Stop();
        Delay -= Game.Clock.Delta;
        if (Delay > 0) return;

        var place = Place;
        var (isOver, moves) = (true, false);
        foreach (var cloud in clouds)
        {
            isOver &= !cloud.Step(Game.Clock.Delta, place, Game.Random);
            moves |= cloud.Moves;
        }
        if (isBurst && moves) Game.MovesFast();
        if (isOver) Pool.I.GiveBack(this);
    }

    protected internal override void Draw(Painter painter)
    {
        painter.IsFleeting = true;
        foreach (var cloud in clouds) cloud.Draw(painter);
        painter.IsFleeting = false;
    }
}
