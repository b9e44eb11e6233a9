using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Darkens what lies below each open popup and keeps fingers from it. Where one popup follows another the dusk stays as it is,
/// so that nothing flashes up between them.</summary>
sealed class Dusk : Node
{
    const float FadeTime = 0.2f;

    readonly List<Canvas> veils = [];

    public void LieBelow(IReadOnlyList<GameState> open)
    {
        while (veils.Count < open.Count) veils.Add(Add(new Canvas("dusk") { Alpha = 0, Children = [new Veil()] }));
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
