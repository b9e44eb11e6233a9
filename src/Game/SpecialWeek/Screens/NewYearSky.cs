using System.Numerics;
using Trillium.Engine;

namespace Trillium.SpecialWeek;

/// <summary>Animated fireworks on the map of the New Year, and a clock in the moon.</summary>
sealed class NewYearSky : Box
{
    const float OpenTime = 0.6f, FadeTime = 0.8f, MaxPause = 4;

    static readonly Vector2 moonPosition = new(838, 374);
    static readonly Vector2[] positions = [new(96, 372), new(628, 368), new(1010, 318), new(232, 296), new(990, 470)];

    readonly Image[] fireworks;

    /// <param name="isOldYear">Whether the clock shows five minutes to midnight, not midnight.</param>
    public NewYearSky(bool isOldYear) : base("sky")
    {
        Anchor = Anchor.Fill;
        Children =
        [
            .. fireworks = [.. positions.Select((place, i) => new Image($"holiday/firework-{i + 1}") { Anchor = Anchor.TopLeft, Position = place })],
            CreateClockHand("hour", isOldYear ? -3 : 0), CreateClockHand("minute", isOldYear ? -30 : 0),
        ];
    }

    protected override void OnStart()
    {
        foreach (var firework in fireworks) firework.Run(BurstRepeatedly(firework));
    }

    static Image CreateClockHand(string name, float angle) =>
        new($"holiday/moon-{name}") { Anchor = Anchor.TopLeft, Position = moonPosition, Rotation = angle };

    static IEnumerator<Wait> BurstRepeatedly(Image firework)
    {
        while (true)
        {
            yield return Wait.Seconds(firework.Game.Random.NextSingle() * MaxPause);
            yield return firework.FadeTo(0, FadeTime);
            yield return Wait.Seconds(firework.Game.Random.NextSingle() * MaxPause);
            (firework.Alpha, firework.Zoom) = (1, 0.05f);
            yield return firework.ScaleTo(1, OpenTime).With(Ease.OutCubic);
        }
    }
}
