using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Short movements on the spot. Each ends where it began.</summary>
static class Gestures
{
    /// <summary>"No, not this one."</summary>
    public static void Refuse(Visual visual)
    {
        visual.Sequence().Append(visual.TurnTo(-5, 0.05f)).Append(visual.TurnTo(5, 0.07f)).Append(visual.TurnTo(-3, 0.07f)).Append(visual.TurnTo(0, 0.06f));
    }

    /// <summary>A blow from outside.</summary>
    public static void Shiver(Visual visual)
    {
        visual.Sequence().Append(visual.MoveXTo(-5, 0.04f)).Append(visual.MoveXTo(5, 0.06f)).Append(visual.MoveXTo(-3, 0.05f)).Append(visual.MoveXTo(0, 0.05f));
    }
}
