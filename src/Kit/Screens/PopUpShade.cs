using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Darkens what lies below each open popup and keeps fingers from it. Where one popup follows another it stays dark,
/// so that nothing flashes up between them.</summary>
sealed class PopUpShade : Node
{
    const float FadeTime = 0.2f;

    readonly List<Canvas> veils = [];

    public void LieBelow(IReadOnlyList<PopUp> open)
    {
        while (veils.Count < open.Count) veils.Add(Add(new Canvas("shade") { Alpha = 0, Children = [new Veil()] }));
        for (var i = 0; i < veils.Count; i++)
        {
            var isNeeded = i < open.Count;
            if (isNeeded) veils[i].Layer = open[i].Layer - 1;
            veils[i].TakesInput = isNeeded;
            veils[i].KillTweens();
            veils[i].FadeTo(isNeeded ? 1 : 0, FadeTime);
        }
    }
}
