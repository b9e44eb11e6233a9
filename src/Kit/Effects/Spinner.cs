using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A loading indicator: a flower whose petals light up in turn.</summary>
public sealed class Spinner : Image
{
    const float StepTime = 0.1f, StepAngle = 45;

    public Spinner() : base("kit/spinner") { }

    protected override void OnFrame() => Rotation = (int)(Game.Clock.Real / StepTime) % 8 * StepAngle;
}
