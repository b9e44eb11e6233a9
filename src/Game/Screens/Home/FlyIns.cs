using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>After a level, what it brought flies into its places on the home screen, one thing shortly after the other.</summary>
public sealed class FlyIns
{
    const float Gap = 0.2f;

    readonly List<Func<FlyIn?>> sources = [];

    public static FlyIns I => Game.Current.Get(() => new FlyIns());

    /// <summary>The player comes from a level. Until its gains have flown in, what they go to stays as it was drawn before.</summary>
    public bool IsDue { get; set; }

    /// <param name="source">Answers what has come in since the last visit; null for nothing.</param>
    public void Add(Func<FlyIn?> source) => sources.Add(source);

    /// <summary>Calls back when the last has landed; false when there is nothing.</summary>
    public bool TryPlay(Action landed)
    {
        FlyIn[] gains = IsDue ? [.. sources.Select(source => source()).OfType<FlyIn>().Where(gain => gain.Target.IsActive)] : [];
        IsDue = false;
        // After a lost level nothing flies, but it is seen all the same.
        GameData.AccumLevelChest = GameData.AccumStarChest = 0;
        if (gains.Length > 0) Overlay.I.Run(Fly(gains, landed));
        return gains.Length > 0;
    }

    static IEnumerator<Wait> Fly(FlyIn[] gains, Action landed)
    {
        List<Routine> flights = [];
        foreach (var gain in gains)
        {
            flights.Add(Overlay.I.Run(Fly(gain)));
            yield return Wait.Seconds(Gap);
        }
        foreach (var flight in flights) yield return flight;
        landed();
    }

    static IEnumerator<Wait> Fly(FlyIn gain)
    {
        var target = gain.Target.CanvasArea.Center;
        var tag = Overlay.I.Add(new Row
        {
            Gap = 8, Alpha = 0, Anchor = Anchor.TopLeft, Position = new(MathF.Min(target.X, 950), target.Y + 190),
            Children = [new Image(gain.Picture) { Size = new(84, 84) }, new Label($"+{gain.Amount}", Look.Title(Look.Honey, 64)) { Hugs = true }],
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
        Sparkles.ThrowMany(gain.Target);
        gain.Target.Punch(0.15f, 0.2f);
        gain.Landed();
    }
}
