using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Animates the gains of the last levels: their icons fly to a chest or a button of the home screen.</summary>
public static class FlyIns
{
    const int MaxIcons = 8;
    const float AppearTime = 0.45f, IconInterval = 0.075f, FlightTime = 0.6f;
    const float StartY = 900, MaxSpacing = 300, MaxWidth = 1000;

    static readonly Template<Image> iconTemplate = new("gain", () => new Image("kit/star") { Anchor = Anchor.TopLeft });

    static FlyInCanvas FlightCanvas => Game.Current.Get(() => Game.Current.Persistent.Add(new FlyInCanvas()));

    /// <param name="gains">Each gain with its target, and a callback that updates the target.</param>
    public static IEnumerator<Wait> Play(IReadOnlyList<(LevelGain Gain, Visual Target, Action OnLanded)> gains)
    {
        List<Routine> flights = [];
        var spacing = MathF.Min(MaxSpacing, MaxWidth / gains.Count);
        foreach (var (i, (gain, target, onLanded)) in gains.Index())
        {
            var start = new Vector2(Canvas.DesignSize.X / 2 + (i - (gains.Count - 1) / 2f) * spacing, StartY);
            flights.Add(FlightCanvas.Run(FlyGain(gain, start, target, onLanded)));
            yield return Wait.Seconds(0.15f);
        }
        foreach (var flight in flights) yield return flight;
    }

    static IEnumerator<Wait> FlyGain(LevelGain gain, Vector2 start, Visual target, Action onLanded)
    {
        var total = gain.NotShownAtHome;
        var amountLabel = new Label($"+{NumberLabel.GroupThousands(total)}", Look.Title(Look.Honey, 76)) { Anchor = Anchor.Center, Y = 92 };
        var sourceImage = FlightCanvas.Add(new Image(gain.Picture) { Anchor = Anchor.TopLeft, Position = start, Children = [amountLabel] });
        sourceImage.Size = sourceImage.Picture.GetSizeWithin(190);
        Sounds.I.Play("Sound1_Appear");
        yield return sourceImage.Appear(seconds: AppearTime);

        var iconCount = Math.Min(total, MaxIcons);
        for (var i = 1; i <= iconCount; i++)
        {
            var isFirst = i == 1;
            FlyIcon(gain.Picture, start, target, () => Land(isFirst));
            amountLabel.Text = i < iconCount ? $"+{NumberLabel.GroupThousands(total - total * i / iconCount)}" : "";
            sourceImage.Zoom = 1 - 0.6f * i / iconCount;
            yield return Wait.Seconds(IconInterval);
        }
        sourceImage.ScaleTo(0, 0.12f).Then(() => sourceImage.Destroy());
        yield return Wait.Seconds(FlightTime);

        void Land(bool isFirst)
        {
            VibrateManager.Haptic(IHaptics.Light);
            Sparkles.EmitFew(target);
            target.Punch(0.12f, 0.12f);
            if (!isFirst) return;
            Sounds.I.Play("Sparkle Pop");
            gain.MarkShown();
            onLanded();
        }
    }

    /// <summary>Moves an icon along a wide, slightly random arc.</summary>
    static void FlyIcon(string picture, Vector2 from, Visual target, Action onLanded)
    {
        var icon = Pool.I.Take(iconTemplate, FlightCanvas);
        var to = target.CanvasArea.Center;
        icon.Picture = Picture.Find(picture);
        (icon.Size, icon.Position, icon.Zoom, icon.Rotation) = (icon.Picture.GetSizeWithin(88), from, 1, 0);
        var controlPoint = new Vector2(float.Lerp(from.X, to.X, -0.35f) + icon.Game.Random.Next(-70, 70), float.Lerp(from.Y, to.Y, 0.55f));
        icon.TurnBy(360, FlightTime);
        icon.ScaleTo(0.7f, FlightTime).With(Ease.InQuad);
        icon.FlyAlong(FlightTime, controlPoint, to).With(Ease.InOutSine).Then(() =>
        {
            Pool.I.Return(icon);
            if (target.IsAlive) onLanded();
        });
    }

    sealed class FlyInCanvas : Canvas
    {
        public FlyInCanvas() => (Layer, AcceptsInput) = (Layers.FlyIns, false);

        /// <summary>Hides the icons while the player looks at another page.</summary>
        protected override void OnFrame() => Visible = StateHome.I.Pages.Current == TabType.Home;
    }
}
