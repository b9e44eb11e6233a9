using System.Numerics;
using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The chain between two tiles. A lock holds its two halves together.</summary>
sealed class Chain : Visual
{
    static readonly Template<Particles> glints = new("Chain", () => new Particles(
        new Emitter("effects/glint") { Burst = 1, Lifetime = 0.3f, Size = 200, StartScale = 0.3f, Rotation = 0, Spin = 90, Tints = ["#FFF6C8"] },
        new Emitter("effects/sparkle")
        {
            Burst = 10, Lifetime = (0.3f, 0.6f), Speed = (140, 420), Drag = 3, Size = (20, 46), EndScale = 0, Tints = ["#FFE08A", "#FFFFFF"],
        }));

    readonly Image firstHalf, secondHalf, padlock;
    readonly Vector2 direction;

    public Chain(bool isHorizontal) : base("Chain")
    {
        direction = isHorizontal ? Vector2.UnitX : Vector2.UnitY;
        var picture = isHorizontal ? "level/chain-horizontal" : "level/chain-vertical";
        Children =
        [
            firstHalf = new(picture + (isHorizontal ? "#left" : "#upper")),
            secondHalf = new(picture + (isHorizontal ? "#right" : "#lower")),
            padlock = new(picture + "#lock"),
        ];
    }

    /// <summary>Shakes the chain, because it blocked a tap.</summary>
    public void Shake()
    {
        // Shake the parts, not the chain itself: the animation ends at position 0, where only the parts belong.
        foreach (var part in new[] { firstHalf, secondHalf, padlock }) FeedbackAnimations.Shake(part);
    }

    /// <summary>Opens the lock and lets the halves of the chain fly apart.</summary>
    public void Break(float seconds)
    {
        FindParent<LevelController>()!.Particles.PlayParticle(glints, CanvasPosition, seconds / 3);
        padlock.ScaleTo(1.35f, seconds / 3).With(Ease.OutBack);
        padlock.ScaleTo(0, seconds * 2 / 3).With(Ease.InSine).After(seconds / 3);
        foreach (var (half, side) in new[] { (firstHalf, -direction), (secondHalf, direction) })
        {
            half.MoveBy(side * 50, seconds * 2 / 3).With(Ease.OutQuad).After(seconds / 3);
            half.FadeTo(0, seconds * 2 / 3).After(seconds / 3);
        }
    }
}
