namespace Trillium.Tools;

/// <summary>When and how somebody plays. By default, they look at home for a moment, win some levels each evening, return home and close the
/// window.</summary>
sealed record Habit(string Name)
{
    public static readonly Habit[] All =
    [
        new("looks at home after each level") { GoesHomeAfterLevel = true },
        new("never closes the window") { ClosesWindow = false, LastScreen = LastScreen.Level },
        new("closes the window in a level") { LastScreen = LastScreen.Level },
        new("presses LEVEL at once") { SecondsAtHome = 0 },
        new("only presses NEXT") { SecondsAtHome = 0, ClosesWindow = false, LastScreen = LastScreen.Summary },
        new("one level a day") { LevelsPerVisit = 1, LastScreen = LastScreen.Summary },
        new("only at weekends") { IsDayOfPlay = date => date.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday },
        new("closes every popup") { ClosesPopUps = true },
        new("never watches a video") { WatchesVideos = false },
        new("always offline") { IsOnline = false },
        new("slow connection") { SecondsPerAnswer = 8 },
        new("later each evening") { DelayPerDay = TimeSpan.FromMinutes(4) },
        new("plays across midnight") { Start = new(23, 59, 30) },
        new("restarts after each level") { LevelsPerVisit = 1, VisitsPerDay = 3, TimeBetweenVisits = default, LastScreen = LastScreen.Summary },
        new("three visits a day") { Start = new(8, 0, 0), LevelsPerVisit = 2, VisitsPerDay = 3 },
        new("founds a team") { FoundsTeam = true },
        new("two long holidays") { IsDayOfPlay = date => date is not { Month: 12, Day: <= 13 or >= 27 } },
        new("opens everything") { OpensEverything = true },
    ];

    /// <summary>Local time of the first visit on the first day.</summary>
    public TimeSpan Start { get; init; } = new(19, 0, 0);

    /// <summary>How much later each day begins than the previous one.</summary>
    public TimeSpan DelayPerDay { get; init; }

    public Func<DateTime, bool> IsDayOfPlay { get; init; } = _ => true;
    public int VisitsPerDay { get; init; } = 1;
    public TimeSpan TimeBetweenVisits { get; init; } = TimeSpan.FromHours(5);

    /// <summary>Number of levels to win before the player stops.</summary>
    public int LevelsPerVisit { get; init; } = 3;

    /// <summary>How long the player waits at home for something to open, before they press the play button.</summary>
    public float SecondsAtHome { get; init; } = 4;

    public bool GoesHomeAfterLevel { get; init; }

    /// <summary>The screen on which the player stops.</summary>
    public LastScreen LastScreen { get; init; }

    /// <summary>False if the window stays open until the next visit, while the computer sleeps.</summary>
    public bool ClosesWindow { get; init; } = true;

    /// <summary>Whether the player closes whatever opens, if it can be closed, instead of pressing its buttons.</summary>
    public bool ClosesPopUps { get; init; }

    public bool WatchesVideos { get; init; } = true;
    public bool IsOnline { get; init; } = true;

    /// <summary>Time until a time server answers.</summary>
    public float SecondsPerAnswer { get; init; }

    public bool FoundsTeam { get; init; }

    /// <summary>Whether the player presses every button at the sides of the home screen on each visit.</summary>
    public bool OpensEverything { get; init; }
}

enum LastScreen
{
    Home,
    /// <summary>The next level, after its first tile.</summary>
    Level,
    /// <summary>The summary of a won level.</summary>
    Summary,
}
