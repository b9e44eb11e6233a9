using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Lays a veil below each open popup. Where one popup follows another it stays, so that nothing flashes up between them.</summary>
sealed class PopUpShade : Node
{
    public const float FadeTime = 0.2f;

    readonly List<(Canvas Canvas, Veil Veil)> shades = [];

    public void LieBelow(IReadOnlyList<PopUp> open)
    {
        while (shades.Count < open.Count) shades.Add(Build());
        for (var i = 0; i < shades.Count; i++)
        {
            var (canvas, veil) = shades[i];
            var isNeeded = i < open.Count;
            if (isNeeded) canvas.Layer = open[i].Layer - 1;
            if (isNeeded && canvas.Alpha == 0) veil.Follow();
            canvas.TakesInput = isNeeded;
            canvas.KillTweens();
            canvas.FadeTo(isNeeded && !open[i].IsSeenThrough ? 1 : 0, FadeTime);
        }
    }

    (Canvas, Veil) Build()
    {
        var veil = new Veil();
        return (Add(new Canvas("shade") { Alpha = 0, AppearsWhole = true, Children = [veil] }), veil);
    }
}
