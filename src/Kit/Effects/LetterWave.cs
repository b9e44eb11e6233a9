using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Lets the letters of the label it stands on rise one after the other, again and again.</summary>
public sealed class LetterWave : Node
{
    const float Height = 10, Breadth = 280, Speed = 360, Rest = 100;

    protected override void OnFrame()
    {
        var label = (Label)Parent!;
        var end = label.Layout.Size.X / 2 + Breadth / 2;
        var crest = (float)(Game.Clock.Real * Speed % (2 * end + Rest)) - end;
        label.Curve = aside => MathF.Abs(aside - crest) < Breadth / 2 ? Height * (1 + MathF.Cos((aside - crest) / Breadth * MathF.Tau)) / 2 : 0;
    }

    protected override void OnDisable() => ((Label)Parent!).Curve = null;
}
