using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>What the last levels brought flies into its places on the home screen, one thing shortly after the other.</summary>
public static class FlyIns
{
    const float Gap = 0.2f;

    /// <param name="gains">Each with the place it flies to, and what redraws that place.</param>
    public static IEnumerator<Wait> Play(IEnumerable<(LevelGain Gain, Visual Target, Action Landed)> gains)
    {
        List<Routine> flights = [];
        foreach (var (gain, target, landed) in gains)
        {
            flights.Add(Overlay.I.Run(Fly(gain, target, landed)));
            yield return Wait.Seconds(Gap);
        }
        foreach (var flight in flights) yield return flight;
    }

    static IEnumerator<Wait> Fly(LevelGain gain, Visual place, Action landed)
    {
        var target = place.CanvasArea.Center;
        var tag = Overlay.I.Add(new Row
        {
            Gap = 8, Alpha = 0, Anchor = Anchor.TopLeft, Position = new(MathF.Min(target.X, 950), target.Y + 190),
            Children = [new Image(gain.Picture) { Size = new(84, 84) }, new Label($"+{gain.SinceHome}", Look.Title(Look.Honey, 64)) { Hugs = true }],
        });
        Sounds.I.Play("Sound1_Appear");
        tag.FadeTo(1, 0.2f);
        yield return tag.MoveBy(new Vector2(0, -60), 0.2f);
        yield return Wait.Seconds(0.32f);
        tag.FadeTo(0, 0.2f).After(0.1f);
        yield return tag.FlyTo(target, 0.3f).With(Ease.InBack);
        tag.Destroy();
        VibrateManager.Haptic(IHaptics.Light);
        Sounds.I.Play("Sparkle Pop");
        Sparkles.ThrowMany(place);
        place.Punch(0.15f, 0.2f);
        gain.OnShown();
        landed();
    }
}
