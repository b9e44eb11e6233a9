using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Draws attention to its parent by swinging it to and fro, with pauses.</summary>
public sealed class Wobble : Node
{
    const float SwingTime = 1.5f / 11;
    const float PauseTime = 1;
    static readonly float[] angles = [-20, 18, -16, 14, -12, 10, -8, 6, -4, 2, 0];

    /// <summary>Factor for the angles; 1 by default.</summary>
    public float Strength { get; init; } = 1;

    protected override void OnCreate()
    {
        var visual = (Visual)Parent!;
        var swing = visual.Sequence();
        foreach (var angle in angles)
            swing.Append(visual.TurnTo(visual.Rotation + angle * Strength, angle == angles[0] ? SwingTime / 2 : SwingTime).With(Ease.InOutSine));
        swing.Wait(PauseTime).Forever();
    }
}
