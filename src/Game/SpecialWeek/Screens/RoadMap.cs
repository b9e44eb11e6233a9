using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.SpecialWeek;

/// <summary>The road on a feast's map, with a chest for each day. Animates the progress since the player last saw the map.</summary>
sealed class RoadMap : Box
{
    /// <summary>Number of games on each day.</summary>
    const int GamesPerDay = SpecialWeekMasterData.GamesPerLevel;
    const float MarkTime = 0.25f, HopTime = 0.3f, GrowTime = 0.4f, LeapTime = 0.5f, UnlockTime = 0.5f, PulseInterval = 1.2f;

    readonly SpecialWeekMasterData week;
    readonly SpecialWeekUserData progress, seen;
    readonly DayStop[] stops;
    readonly RoadLights lights;
    readonly Image rabbit;
    readonly Box countdownSign;
    readonly Label countdown;

    /// <summary>The last day that has begun, counted from 0.</summary>
    int lastOpenDay;

    /// <param name="seen">The progress that the player last saw.</param>
    public RoadMap(SpecialWeekMasterData week, SpecialWeekUserData progress, SpecialWeekUserData seen, DateTime now) : base("road")
    {
        (this.week, this.progress, this.seen) = (week, progress, seen);
        var art = week.Type.Art;
        lastOpenDay = GetLastOpenDay(now);
        stops = [.. RoadLights.StopPositions.Select((position, day) => CreateStop(day, position))];
        Anchor = Anchor.Fill;
        Children =
        [
            new Image(art.Map) { Anchor = Anchor.Fill, Size = default, IsOpaque = true },
            .. art.CreateAnimations is { } createAnimations ? new[] { createAnimations(now) } : [],
            lights = new(art, GetLitDay(seen)),
            // Draw closer stops in front of those further up the road.
            .. stops.Where(stop => stop != CurrentStop).OrderBy(stop => stop.Y),
            new Image(art.Foreground) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), ContinuesAtSides = true },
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
        // After the last day, both are the same stop: the second value remains.
        if (HasCompletedDay) (CurrentStop.Zoom, PreviousStop.Zoom) = (1, DayStop.CurrentZoom);
        Refresh(now);
    }

    /// <summary>Whether a day was completed since the player last saw the map.</summary>
    public bool HasCompletedDay => progress.CurrentLevel.Day > seen.CurrentLevel.Day;

    DayStop CurrentStop => GetStop(progress);
    DayStop PreviousStop => GetStop(seen);

    /// <summary>Marks of the games won since the player last saw the map.</summary>
    IEnumerable<Image> NewMarks =>
        Enumerable.Range(0, progress.CurrentProgressLevel).Skip(seen.CurrentProgressLevel)
            .Select(game => stops[game / GamesPerDay].Marks[game % GamesPerDay]);

    /// <summary>Shows the marks of newly won games, one after the other, and lets the chest of a completed day hop.</summary>
    public IEnumerator<Wait> ShowNewMarks()
    {
        foreach (var mark in NewMarks) yield return mark.ScaleTo(1, MarkTime).With(Ease.OutBack);
        if (!HasCompletedDay) yield break;
        for (var hops = 0; hops < 2; hops++) yield return PreviousStop.Chest.JumpTo(PreviousStop.Chest.Position, 24, HopTime);
    }

    /// <summary>After a completed day, lets the rabbit leap to the next chest.</summary>
    public IEnumerator<Wait> MoveToNextDay()
    {
        if (!HasCompletedDay) yield break;
        PreviousStop.ScaleTo(DayStop.DoneZoom, GrowTime);
        yield return Wait.For(lights.LightTo(GetLitDay(progress)));
        CurrentStop.ScaleTo(CurrentStop.DefaultZoom, GrowTime).With(Ease.OutBack);
        yield return rabbit.JumpTo(GetRabbitPosition(CurrentStop), 120, LeapTime);
    }

    /// <summary>Updates the countdown to the next day, and opens that day when it has begun.</summary>
    public void Refresh(DateTime now)
    {
        while (lastOpenDay < GetLastOpenDay(now)) OpenDay(++lastOpenDay);
        var timeLeft = TimeServerManager.I.GetTimeUntil(now.Date.AddDays(1));
        countdown.Text = timeLeft.TotalHours >= 1 ? $"in {(int)timeLeft.TotalHours} h" : $"in {Math.Max(1, (int)timeLeft.TotalMinutes)} min";
        countdownSign.Active = lastOpenDay < stops.Length - 1 && week.IsOpening(now.Date.AddDays(1));
        countdownSign.Position = GetCountdownPosition(stops[Math.Min(lastOpenDay + 1, stops.Length - 1)]);
    }

    protected override void OnStart() => Scope.Every(PulseInterval, () =>
    {
        var (day, game) = progress.CurrentLevel;
        if (day <= lastOpenDay && day < stops.Length) stops[day].Marks[game].Punch(0.2f, 0.6f, 2);
    });

    void OpenDay(int day)
    {
        var lockedStop = stops[day];
        var openStop = stops[day] = CreateStop(day, lockedStop.Position);
        Insert(Children.TakeWhile(child => child != lockedStop).Count(), openStop);
        if (openStop == CurrentStop) Run(lights.LightTo(day + 1));
        lockedStop.MoveBy(new(0, 80), UnlockTime).With(Ease.InQuad);
        lockedStop.FadeTo(0, UnlockTime).Then(() => lockedStop.Destroy());
    }

    DayStop CreateStop(int day, Vector2 position)
    {
        var (currentDay, wins) = progress.CurrentLevel;
        DayStop stop = new(week.Type.Art, day, day < currentDay ? GamesPerDay : day == currentDay ? wins : 0, isOpen: day <= lastOpenDay,
            isCurrent: day == currentDay && day <= lastOpenDay)
        {
            Anchor = Anchor.TopLeft, Position = position,
        };
        stop.Tapped += () => Explain(stop, day);
        return stop;
    }

    /// <summary>Explains why the chest cannot be opened now.</summary>
    void Explain(DayStop stop, int day)
    {
        Sounds.I.Play("ui_decline");
        stop.Chest.Punch(0.12f, 0.5f, 5);
        Tooltip.Show(stop.Chest, day < progress.CurrentLevel.Day ? "You have already emptied it"
            : week.TimeLeft <= TimeSpan.Zero ? "This feast is over"
            : day >= week.Days ? "The feast ends before this chest opens"
            : day == lastOpenDay + 1 ? "It opens tomorrow"
            : day > lastOpenDay ? $"It opens in {day - lastOpenDay} days"
            : day == progress.CurrentLevel.Day ? $"Win all {GamesPerDay} games of the day to open it"
            : "Open the earlier chests first");
    }

    /// <summary>Returns the stop of the next game, or the last stop if all games are won.</summary>
    DayStop GetStop(SpecialWeekUserData progress) => stops[Math.Min(progress.CurrentLevel.Day, stops.Length - 1)];

    /// <summary>Returns the day up to which the road is lit, counted from 1. After the last chest, the road is lit to its end.</summary>
    int GetLitDay(SpecialWeekUserData progress) =>
        progress.CurrentLevel.Day >= stops.Length ? stops.Length + 1 : Math.Min(progress.CurrentLevel.Day, lastOpenDay) + 1;

    /// <summary>Returns the last day that has begun, but at least the first: the clock may have been set back.</summary>
    int GetLastOpenDay(DateTime now) => Math.Max(0, week.HighestLevelUnlockedToDay(now) / GamesPerDay);

    /// <summary>Returns the rabbit's position: beside the chest, towards the middle of the map.</summary>
    static Vector2 GetRabbitPosition(DayStop stop) => stop.Position + new Vector2(stop.X < 540 ? 206 : -188, -114);

    /// <summary>Returns the position of the countdown: below the chest, or above it if the play button or another chest is there.</summary>
    Vector2 GetCountdownPosition(DayStop stop)
    {
        Vector2 above = GetPosition(-156), below = GetPosition(94);
        return stop.Y > 1560 || GetCoveredArea(below) > GetCoveredArea(above) ? above : below;

        Vector2 GetPosition(float y) => stop.Position + new Vector2(9, y) * stop.DefaultZoom;

        float GetCoveredArea(Vector2 position) => stops.Where(other => other != stop)
            .Select(other => other.MapArea.Intersect(new(position - countdownSign.Size / 2, countdownSign.Size)))
            .Sum(covered => covered.Width * covered.Height);
    }
}
