using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows a blurred background below each open popup. It stays when one popup replaces another, so that the screen does not flash.</summary>
sealed class PopUpBackgrounds : Node
{
    public const float FadeTime = 0.2f;

    readonly List<(Canvas Canvas, BlurredBackground Background)> backgrounds = [];

    public void Update(IReadOnlyList<PopUp> openPopUps)
    {
        while (backgrounds.Count < openPopUps.Count) backgrounds.Add(Build());
        for (var i = 0; i < backgrounds.Count; i++)
        {
            var (canvas, background) = backgrounds[i];
            var isNeeded = i < openPopUps.Count;
            if (isNeeded) canvas.Layer = openPopUps[i].Layer - 1;
            if (isNeeded && canvas.Alpha == 0) background.UpdatePlace();
            canvas.AcceptsInput = isNeeded;
            canvas.KillTweens();
            canvas.FadeTo(isNeeded && !openPopUps[i].HidesBlur ? 1 : 0, FadeTime);
        }
    }

    (Canvas, BlurredBackground) Build()
    {
        var background = new BlurredBackground();
        return (Add(new Canvas("shade") { Alpha = 0, AppearsWhole = true, Children = [background] }), background);
    }
}
