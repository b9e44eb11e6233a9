using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>What the last levels brought gathers in the middle of the home screen and streams into its places there.</summary>
public static class FlyIns
{
    const int Most = 8;
    const float GatherTime = 0.45f, Gap = 0.075f, FlightTime = 0.6f;
    const float Height = 1020, Aside = 300, Broadest = 1000;

    static readonly Template<Image> flying = new("gain", () => new Image("kit/star") { Anchor = Anchor.TopLeft });

    static Air Sky => Game.Current.Get(() => Game.Current.Lasting.Add(new Air()));

    /// <param name="gains">Each with the place it flies to, and what redraws that place.</param>
    public static IEnumerator<Wait> Play(IReadOnlyList<(LevelGain Gain, Visual Target, Action Landed)> gains)
    {
        List<Routine> streams = [];
        var step = MathF.Min(Aside, Broadest / gains.Count);
        foreach (var (i, (gain, target, landed)) in gains.Index())
        {
            var start = new Vector2(Canvas.DesignSize.X / 2 + (i - (gains.Count - 1) / 2f) * step, Height);
            streams.Add(Sky.Run(Stream(gain, start, target, landed)));
            yield return Wait.Seconds(0.15f);
        }
        foreach (var stream in streams) yield return stream;
    }

    static IEnumerator<Wait> Stream(LevelGain gain, Vector2 start, Visual place, Action landed)
    {
        var total = gain.SinceHome;
        var amount = new Label($"+{total}", Look.Title(Look.Honey, 76)) { Anchor = Anchor.Center, Y = 92 };
        var heap = Sky.Add(new Image(gain.Picture) { Anchor = Anchor.TopLeft, Position = start, Children = [amount] });
        heap.Size = heap.Picture.SizeFor(190);
        Sounds.I.Play("Sound1_Appear");
        yield return heap.Appear(seconds: GatherTime);

        var count = Math.Min(total, Most);
        for (var i = 1; i <= count; i++)
        {
            var isFirst = i == 1;
            Throw(gain.Picture, start, place, () => Land(isFirst));
            amount.Text = i < count ? $"+{total - total * i / count}" : "";
            heap.Zoom = 1 - 0.6f * i / count;
            yield return Wait.Seconds(Gap);
        }
        heap.ScaleTo(0, 0.12f).Then(() => heap.Destroy());
        yield return Wait.Seconds(FlightTime);

        void Land(bool isFirst)
        {
            VibrateManager.Haptic(IHaptics.Light);
            Sparkles.ThrowFew(place);
            place.Punch(0.12f, 0.12f);
            if (!isFirst) return;
            Sounds.I.Play("Sparkle Pop");
            gain.OnShown();
            landed();
        }
    }

    /// <summary>In a wide arc, each a little beside the one before.</summary>
    static void Throw(string picture, Vector2 from, Visual place, Action landed)
    {
        var thing = Pool.I.Take(flying, Sky);
        var to = place.CanvasArea.Center;
        thing.Picture = Picture.Find(picture);
        (thing.Size, thing.Position, thing.Zoom, thing.Rotation) = (thing.Picture.SizeFor(88), from, 1, 0);
        var bow = new Vector2(float.Lerp(from.X, to.X, -0.35f) + thing.Game.Random.Next(-70, 70), float.Lerp(from.Y, to.Y, 0.55f));
        thing.TurnBy(360, FlightTime);
        thing.ScaleTo(0.7f, FlightTime).With(Ease.InQuad);
        thing.FlyAlong(FlightTime, bow, to).With(Ease.InOutSine).Then(() =>
        {
            Pool.I.GiveBack(thing);
            if (place.IsAlive) landed();
        });
    }

    sealed class Air : Canvas
    {
        public Air() => (Layer, TakesInput) = (Layers.FlyIns, false);
    }
}
