using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The sweeping beam of a lighthouse at dusk.</summary>
sealed class LighthouseBeam : Image
{
    const double TurnTime = 8, StepsPerSecond = 20;
    static readonly Vector2 lampPosition = new(770, 628);

    public LighthouseBeam() : base("scenes/lighthouse#beam")
    {
        Pivot = lampPosition / Size;
        (Anchor, Blend) = (Anchor.At(Pivot.X, Pivot.Y), Blend.Add);
    }

    protected override void OnCreate() => Active = FindParent<PlaceView>()?.ShownPlace.Light.Glow is not null;

    protected override void OnFrame()
    {
        var steps = Math.Floor(Game.Clock.Game * StepsPerSecond);
        var turns = (steps / StepsPerSecond / TurnTime + 0.25) % 2;
        var horizontalScale = turns < 1 ? (float)Math.Sin(turns * Math.Tau) : 0;
        (Scale, Alpha) = (new(horizontalScale, 1), MathF.Abs(horizontalScale));
    }
}
