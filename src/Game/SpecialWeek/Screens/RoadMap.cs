using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The road of a feast, with a chest for each day. Begins with the progress that the player last saw, and animates what has changed
/// since.</summary>
sealed class RoadMap : Box
{
    /// <summary>Number of games on each day.</summary>
    const int Games = SpecialWeekMasterData.GamesPerLevel;
    const float LightTime = 0.25f, HopTime = 0.3f, GrowTime = 0.4f, LeapTime = 0.5f, ThawTime = 0.5f, PulseInterval = 1.2f;

    readonly SpecialWeekMasterData week;
    readonly SpecialWeekUserData data, seen;
    readonly DayStop[] stops;
    readonly RoadLights lights;
    readonly Image rabbit;
    readonly Box countdownSign;
    readonly Label countdown;

    /// <summary>The last day that has begun, counted from 0. Later chests are frozen.</summary>
    int lastOpenDay;

    /// <param name="seen">The progress that the player last saw.</param>
    public RoadMap(SpecialWeekMasterData week, SpecialWeekUserData data, SpecialWeekUserData seen, DateTime now) : base("road")
    {
        (this.week, this.data, this.seen) = (week, data, seen);
        var art = week.Type.Art;
        lastOpenDay = GetLastOpenDay(now);
        stops = [.. RoadLights.Stops.Select((place, day) => NewStop(day, place))];
        Anchor = Anchor.Fill;
        Children =
        [
            new Image(art.Map) { Anchor = Anchor.Fill, Size = default, IsOpaque = true },
            .. art.CreateAnimations is { } createAnimations ? new[] { createAnimations(lastOpenDay == stops.Length - 1) } : [],
            lights = new(art, Math.Min(seen.CurrentLevel.Day, lastOpenDay) + 1),
            // Draw closer stops in front of those further up the road.
            .. stops.Where(stop => stop != CurrentStop).OrderBy(stop => stop.Y),
            rabbit = new(art.Rabbit) { Anchor = Anchor.TopLeft, Position = GetRabbitPosition(GetStop(seen)), Size = new(185, 228) },
            CurrentStop,
            countdownSign = new Image("holiday/tomorrow")
            {
                Anchor = Anchor.TopLeft,
                Children =
                [
                    countdown = new("", Look.SmallText with { Size = 32, Top = art.Ink })
                    {
                        Anchor = Anchor.Fill, Size = new(-16, 0), ShrinksToFit = true,
                    },
                ],
            },
            new Particles(new Emitter(art.AirParticles)
            {
                PerSecond = 1.5f, Lifetime = (13, 16), SpawnArea = new(1300, 40), Angle = (84, 104), Speed = (130, 170), Sway = (20, 50),
                Size = (18, 36), Spin = (-50, 50), FadeOut = 0.1f,
            }) { PrewarmSeconds = 9 },
        ];
        foreach (var mark in NewMarks) mark.Zoom = 0;
        if (HasCompletedDay) (PreviousStop.Zoom, CurrentStop.Zoom) = (DayStop.CurrentZoom, 1);
        Refresh(now);
    }

    /// <summary>Whether a day was completed since the player last saw the map.</summary>
    public bool HasCompletedDay => data.CurrentLevel.Day > seen.CurrentLevel.Day;

    DayStop CurrentStop => GetStop(data);
    DayStop PreviousStop => GetStop(seen);

    /// <summary>Marks of the games won since the player last saw the map.</summary>
    IEnumerable<Image> NewMarks =>
        Enumerable.Range(0, data.CurrentProgressLevel).Skip(seen.CurrentProgressLevel).Select(game => stops[game / Games].Marks[game % Games]);

    /// <summary>Shows the marks of newly won games. The chest of a completed day hops.</summary>
    public IEnumerator<Wait> ShowNewMarks()
    {
        foreach (var mark in NewMarks) yield return mark.ScaleTo(1, LightTime).With(Ease.OutBack);
        if (!HasCompletedDay) yield break;
        for (var hops = 0; hops < 2; hops++) yield return PreviousStop.Chest.JumpTo(PreviousStop.Chest.Position, 24, HopTime);
    }

    /// <summary>The road lights up to the next chest, and the rabbit leaps there.</summary>
    public IEnumerator<Wait> MoveToNextDay()
    {
        if (!HasCompletedDay) yield break;
        PreviousStop.ScaleTo(DayStop.DoneZoom, GrowTime);
        yield return Wait.For(lights.LightTo(Math.Min(data.CurrentLevel.Day, lastOpenDay) + 1));
        CurrentStop.ScaleTo(CurrentStop.DefaultZoom, GrowTime).With(Ease.OutBack);
        yield return rabbit.JumpTo(GetRabbitPosition(CurrentStop), 120, LeapTime);
    }

    /// <summary>Updates the countdown. Opens the next day at midnight, while the player watches.</summary>
    public void Refresh(DateTime now)
    {
        while (lastOpenDay < GetLastOpenDay(now)) Thaw(++lastOpenDay);
        var left = now.Date.AddDays(1) - now;
        countdown.Text = left.TotalHours >= 1 ? $"in {(int)left.TotalHours} h" : $"{Math.Max(1, (int)left.TotalMinutes)} min";
        countdownSign.Active = lastOpenDay < stops.Length - 1;
        countdownSign.Position = GetCountdownPosition(stops[Math.Min(lastOpenDay + 1, stops.Length - 1)]);
    }

    protected override void OnStart() => Scope.Every(PulseInterval, () =>
    {
        var (day, game) = data.CurrentLevel;
        if (day <= lastOpenDay && day < stops.Length) stops[day].Marks[game].Punch(0.2f, 0.6f, 2);
    });

    void Thaw(int day)
    {
        var ice = stops[day];
        var stop = stops[day] = NewStop(day, ice.Position);
        Insert(Children.TakeWhile(child => child != ice).Count(), stop);
        if (stop == CurrentStop) Run(lights.LightTo(day + 1));
        ice.MoveBy(new(0, 80), ThawTime).With(Ease.InQuad);
        ice.FadeTo(0, ThawTime).Then(() => ice.Destroy());
    }

    DayStop NewStop(int day, Vector2 place)
    {
        var (currentDay, won) = data.CurrentLevel;
        DayStop stop = new(week.Type.Art, day, day < currentDay ? Games : day == currentDay ? won : 0, isOpen: day <= lastOpenDay,
            isCurrent: day == currentDay && day <= lastOpenDay)
        {
            Anchor = Anchor.TopLeft, Position = place,
        };
        stop.Tapped += () => Explain(stop, day);
        return stop;
    }

    /// <summary>Explains when the chest can be opened.</summary>
    void Explain(DayStop stop, int day)
    {
        Sounds.I.Play("ui_decline");
        stop.Chest.Punch(0.12f, 0.5f, 5);
        Tooltip.Show(stop.Chest, day < data.CurrentLevel.Day ? "You have already emptied it."
            : day == lastOpenDay + 1 ? "It opens tomorrow."
            : day > lastOpenDay ? $"It opens in {day - lastOpenDay} days."
            : day == data.CurrentLevel.Day ? $"Win all {Games} games of the day to open it."
            : "Open the chests before it first.");
    }

    /// <summary>Returns the stop of the next game, or the last stop if all games are won.</summary>
    DayStop GetStop(SpecialWeekUserData data) => stops[Math.Min(data.CurrentLevel.Day, stops.Length - 1)];

    /// <summary>The device's clock may have been set back to before the first day.</summary>
    int GetLastOpenDay(DateTime now) => Math.Max(0, week.HighestLevelUnlockedToDay(now) / Games);

    /// <summary>Returns the rabbit's position: beside the chest, towards the middle of the map.</summary>
    static Vector2 GetRabbitPosition(DayStop chest) => chest.Position + new Vector2(chest.X < 540 ? 206 : -188, -114);

    /// <summary>Returns the position of the countdown: below the chest, or above it if the foreground or the current chest leaves no room.</summary>
    Vector2 GetCountdownPosition(DayStop chest)
    {
        var isCrowded = chest.Y > 1560 || (CurrentStop.Y > chest.Y && Math.Abs(CurrentStop.X - chest.X) < 200);
        return chest.Position + new Vector2(9, isCrowded ? -156 : 94);
    }
}
