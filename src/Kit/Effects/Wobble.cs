using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Lets what it stands on swing to both sides, ever less, and again after a rest: look here!</summary>
public sealed class Wobble : Node
{
    const float Step = 1.5f / 11;
    const float Rest = 1;
    static readonly float[] angles = [-20, 18, -16, 14, -12, 10, -8, 6, -4, 2, 0];

    /// <summary>How far it swings; 1 is the usual.</summary>
    public float Strength { get; init; } = 1;

    protected override void OnEnable() => Run(Swing((Visual)Parent!));

    IEnumerator<Wait> Swing(Visual visual)
    {
        var canvas = Above<Canvas>()!;
        while (true)
        {
            yield return Wait.Until(() => canvas.IsShown);
            var swing = visual.Sequence();
            foreach (var angle in angles) swing.Append(visual.TurnTo(angle * Strength, angle == angles[0] ? Step / 2 : Step).With(Ease.InOutSine));
            yield return swing;
            yield return Wait.Seconds(Rest);
        }
    }
}
