using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Lies below each open popup and keeps fingers from all else: the place in the dusk and out of focus, so that nothing pulses there
/// and no word shines through. Where one popup follows another it stays, so that nothing flashes up between them.</summary>
sealed class PopUpShade : Node
{
    public const float FadeTime = 0.2f;

    readonly List<(Canvas Canvas, Image Place)> shades = [];

    public void LieBelow(IReadOnlyList<PopUp> open)
    {
        while (shades.Count < open.Count) shades.Add(Build());
        for (var i = 0; i < shades.Count; i++)
        {
            var (canvas, place) = shades[i];
            var isNeeded = i < open.Count;
            if (isNeeded) canvas.Layer = open[i].Layer - 1;
            if (isNeeded && canvas.Alpha == 0) Show(place);
            canvas.TakesInput = isNeeded;
            canvas.KillTweens();
            canvas.FadeTo(isNeeded && !open[i].IsSeenThrough ? 1 : 0, FadeTime);
        }
    }

    (Canvas, Image) Build()
    {
        var place = new Image("scenes/garden") { Anchor = Anchor.Fill, Size = new(110, 190), IsOpaque = true };
        return (Add(new Canvas("shade") { Alpha = 0, Children = [place, new Veil { Alpha = 0.8f }] }), place);
    }

    /// <summary>The place that is seen now, if there is one.</summary>
    void Show(Image blurred)
    {
        var seen = Game.Root.FindAll<PlaceView>().LastOrDefault(place => place.IsActive && place.Above<Canvas>() is { IsShown: true });
        blurred.Active = seen is not null;
        if (seen is null) return;
        blurred.Picture = seen.Scene.Calm;
        blurred.Light = seen.Scene.Light.Shade;
    }
}
