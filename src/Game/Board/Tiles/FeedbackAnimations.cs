using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Short animations of tiles and buttons. At the end, the animated coordinate or angle is 0.</summary>
static class FeedbackAnimations
{
    const float StepTime = 0.06f;

    /// <summary>Turns left and right, to show that a tap was rejected.</summary>
    public static void Wiggle(Visual visual) => Oscillate(visual, visual.TurnTo);

    /// <summary>Jumps up to draw attention.</summary>
    public static void Hop(Visual visual) =>
        visual.Sequence().Append(visual.MoveYTo(-16, 0.14f).With(Ease.OutQuad)).Append(visual.MoveYTo(0, 0.24f).With(Ease.OutBack));

    /// <summary>Moves left and right, as if hit.</summary>
    public static void Shake(Visual visual) => Oscillate(visual, visual.MoveXTo);

    /// <summary>Moves down for a moment, because a tile has landed.</summary>
    public static void Dip(Visual visual) =>
        visual.Sequence().Append(visual.MoveYTo(8, 0.08f).With(Ease.OutQuad)).Append(visual.MoveYTo(0, 0.17f).With(Ease.OutBack));

    static void Oscillate(Visual visual, Func<float, float, Tween> move) =>
        visual.Sequence().Append(move(-5, StepTime)).Append(move(5, StepTime)).Append(move(-3, StepTime)).Append(move(0, StepTime));
}
