using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Moves a wave through the letters of its parent label, repeatedly.</summary>
public sealed class LetterWave : Node
{
    const float WaveHeight = 10, WaveWidth = 280, Speed = 360, GapBetweenWaves = 100;

    protected override void OnFrame()
    {
        var label = (Label)Parent!;
        var exitX = label.Layout.Size.X / 2 + WaveWidth / 2;
        var crestX = (float)(Game.Clock.Real * Speed % (2 * exitX + GapBetweenWaves)) - exitX;
        label.Curve = x => MathF.Abs(x - crestX) < WaveWidth / 2 ? WaveHeight * (1 + MathF.Cos((x - crestX) / WaveWidth * MathF.Tau)) / 2 : 0;
    }

    protected override void OnDisable() => ((Label)Parent!).Curve = null;
}
