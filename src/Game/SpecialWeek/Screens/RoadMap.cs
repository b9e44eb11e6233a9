using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The road of a feast with a chest for each day. It shows what the player saw last, and goes on from there.</summary>
sealed class RoadMap : Box
{
    const int Games = SpecialWeekMasterData.GamesPerLevel;
    const float LightTime = 0.25f, HopTime = 0.3f, GrowTime = 0.4f, LeapTime = 0.5f, ThawTime = 0.5f, PulseEvery = 1.2f;

    readonly SpecialWeekMasterData week;
    readonly SpecialWeekUserData data, seen;
    readonly DayStop[] stops;
    readonly RoadLights lights;
    readonly Image rabbit;
    readonly Box tomorrow;
    readonly Label countdown;

    /// <summary>The last day, counted from 0, whose chest is not frozen any more.</summary>
    int open;

    /// <param name="seen">How far the player had come at the last look.</param>
    public RoadMap(SpecialWeekMasterData week, SpecialWeekUserData data, SpecialWeekUserData seen, DateTime now) : base("road")
    {
        (this.week, this.data, this.seen) = (week, data, seen);
        var art = week.Type.Art;
        open = LastOpenDay(now);
        stops = [.. RoadLights.Stops.Select((place, day) => NewStop(day, place))];
        Anchor = Anchor.Fill;
        Children =
        [
            new Image(art.Map) { Anchor = Anchor.Fill, Size = default, IsOpaque = true },
            .. art.Life is { } life ? new[] { life(open == stops.Length - 1) } : [],
            lights = new(art, Math.Min(seen.CurrentLevel.Day, open) + 1),
            // The nearer ones stand before those further up the road.
            .. stops.Where(stop => stop != Next).OrderBy(stop => stop.Y),
            rabbit = new(art.Rabbit) { Anchor = Anchor.TopLeft, Position = BesideChest(StopOf(seen)), Size = new(185, 228) },
            Next,
            tomorrow = new Image("holiday/tomorrow")
            {
                Anchor = Anchor.TopLeft,
                Children =
                [
                    countdown = new("", Look.Tag with { Size = 32, Top = art.Ink }) { Anchor = Anchor.Fill, Size = new(-16, 0), Shrinks = true },
                ],
            },
            new Particles(new Emitter(art.Air)
            {
                PerSecond = 1.5f, Life = (13, 16), Field = new(1300, 40), Angle = (84, 104), Speed = (130, 170), Sway = (20, 50), Size = (18, 36),
                Spin = (-50, 50), FadeOut = 0.1f,
            }) { Lead = 9 },
        ];
        foreach (var mark in NewMarks) mark.Zoom = 0;
        if (IsFurther) (Finished.Zoom, Next.Zoom) = (DayStop.PresentSize, 1);
        Refresh(now);
    }

    /// <summary>Whether a whole day was won since the last look.</summary>
    public bool IsFurther => data.CurrentLevel.Day > seen.CurrentLevel.Day;

    DayStop Next => StopOf(data);
    DayStop Finished => StopOf(seen);

    /// <summary>Of the games that were won since the last look.</summary>
    IEnumerable<Image> NewMarks =>
        Enumerable.Range(0, data.CurrentProgressLevel).Skip(seen.CurrentProgressLevel).Select(game => stops[game / Games].Marks[game % Games]);

    /// <summary>The marks of the games that were won drop in, and the chest of a whole day hops.</summary>
    public IEnumerator<Wait> ShowWon()
    {
        foreach (var mark in NewMarks) yield return mark.ScaleTo(1, LightTime).With(Ease.OutBack);
        if (!IsFurther) yield break;
        for (var hops = 0; hops < 2; hops++) yield return Finished.Chest.JumpTo(Finished.Chest.Position, 24, HopTime);
    }

    /// <summary>The road lights up to the next chest, and the rabbit leaps there.</summary>
    public IEnumerator<Wait> MoveOn()
    {
        if (!IsFurther) yield break;
        Finished.ScaleTo(DayStop.DoneSize, GrowTime);
        yield return Wait.For(lights.LightTo(Math.Min(data.CurrentLevel.Day, open) + 1));
        Next.ScaleTo(Next.UsualSize, GrowTime).With(Ease.OutBack);
        yield return rabbit.JumpTo(BesideChest(Next), 120, LeapTime);
    }

    /// <summary>At midnight the next chest thaws under the player's eyes.</summary>
    public void Refresh(DateTime now)
    {
        while (open < LastOpenDay(now)) Thaw(++open);
        var left = now.Date.AddDays(1) - now;
        countdown.Text = left.TotalHours >= 1 ? $"in {(int)left.TotalHours} h" : $"{Math.Max(1, (int)left.TotalMinutes)} min";
        tomorrow.Active = open < stops.Length - 1;
        tomorrow.Position = NearChest(stops[Math.Min(open + 1, stops.Length - 1)]);
    }

    protected override void OnStart() => Scope.Every(PulseEvery, () =>
    {
        var (day, game) = data.CurrentLevel;
        if (day <= open && day < stops.Length) stops[day].Marks[game].Punch(0.2f, 0.6f, 2);
    });

    void Thaw(int day)
    {
        var ice = stops[day];
        var stop = stops[day] = NewStop(day, ice.Position);
        Insert(Children.TakeWhile(child => child != ice).Count(), stop);
        if (stop == Next) Run(lights.LightTo(day + 1));
        ice.MoveBy(new(0, 80), ThawTime).With(Ease.InQuad);
        ice.FadeTo(0, ThawTime).Then(() => ice.Destroy());
    }

    DayStop NewStop(int day, Vector2 place)
    {
        var (present, won) = data.CurrentLevel;
        DayStop stop = new(week.Type.Art, day, day < present ? Games : day == present ? won : 0, isOpen: day <= open,
            isPresent: day == present && day <= open)
        {
            Anchor = Anchor.TopLeft, Position = place,
        };
        stop.Tapped += () => Explain(stop, day);
        return stop;
    }

    /// <summary>The chest rattles and says what it waits for.</summary>
    void Explain(DayStop stop, int day)
    {
        Sounds.I.Play("ui_decline");
        stop.Chest.Punch(0.12f, 0.5f, 5);
        Bubble.Show(stop.Chest, day < data.CurrentLevel.Day ? "You have all that was in it."
            : day == open + 1 ? "It opens tomorrow."
            : day > open ? $"It opens in {day - open} days."
            : day == data.CurrentLevel.Day ? $"Win the {Games} games of this day to open it."
            : "First come the chests before it.");
    }

    /// <summary>Where the next game is played; after the last one that is where it was.</summary>
    DayStop StopOf(SpecialWeekUserData data) => stops[Math.Min(data.CurrentLevel.Day, stops.Length - 1)];

    /// <summary>A clock that was set back may stand before the first day.</summary>
    int LastOpenDay(DateTime now) => Math.Max(0, week.HighestLevelUnlockedToDay(now) / Games);

    /// <summary>Towards the middle of the map.</summary>
    static Vector2 BesideChest(DayStop chest) => chest.Position + new Vector2(chest.X < 540 ? 206 : -188, -114);

    /// <summary>Below it, or above where the bank in front or the present chest leaves no room.</summary>
    Vector2 NearChest(DayStop chest)
    {
        var isCrowded = chest.Y > 1560 || (Next.Y > chest.Y && Math.Abs(Next.X - chest.X) < 200);
        return chest.Position + new Vector2(9, isCrowded ? -156 : 94);
    }
}
