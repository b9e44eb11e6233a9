using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Short movements on the spot. Each ends where it began.</summary>
static class Gestures
{
    const float Stroke = 0.06f;

    /// <summary>"No, not this one."</summary>
    public static void Refuse(Visual visual) => Swing(visual, visual.TurnTo);

    /// <summary>"Take me."</summary>
    public static void Nod(Visual visual) =>
        visual.Sequence().Append(visual.MoveYTo(-16, 0.14f).With(Ease.OutQuad)).Append(visual.MoveYTo(0, 0.24f).With(Ease.OutBack));

    /// <summary>A blow from outside.</summary>
    public static void Shiver(Visual visual) => Swing(visual, visual.MoveXTo);

    /// <summary>Gives way for a moment to what has come down.</summary>
    public static void Sink(Visual visual) =>
        visual.Sequence().Append(visual.MoveYTo(8, 0.08f).With(Ease.OutQuad)).Append(visual.MoveYTo(0, 0.17f).With(Ease.OutBack));

    static void Swing(Visual visual, Func<float, float, Tween> move) =>
        visual.Sequence().Append(move(-5, Stroke)).Append(move(5, Stroke)).Append(move(-3, Stroke)).Append(move(0, Stroke));
}
