using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>The player's progress in a race, with their opponents.</summary>
public sealed record RaceProgress
{
    /// <summary>Maximum number of times that the standings open automatically per day, and the new points required after the first time.</summary>
    const int MaxShowsPerDay = 2, MinScoreBetweenShows = 5;

    /// <summary>When the player joined, or when the race later restarted with new opponents. Null until the player joins.</summary>
    public DateTime? JoinedAt { get; init; }
    /// <summary>Hours that were left when the player joined.</summary>
    public double Hours { get; init; }
    /// <summary>Hours of each extension of the race since the player joined.</summary>
    public double[] MoreHours { get => field ?? []; init; }
    public ParticipantData[] Opponents { get => field ?? []; init; }
    /// <summary>Difficulty level when the player joined.</summary>
    public int Difficulty { get; init; }

    public int Score { get; init; }
    /// <summary>When <see cref="Score"/> last changed, or when the player joined.</summary>
    public DateTime ScoredAt { get; init; }
    /// <summary>Number of levels won in a row during the race. If two devices have changed it, the higher one is kept.</summary>
    public int WinStreak { get; init; }

    /// <summary>When the game noticed that the race was over; null before that.</summary>
    public DateTime? EndedAt { get; init; }

    /// <summary>Number of participants behind the player at the end; 0 until the player has seen the result. If two devices have different results,
    /// the higher one is kept.</summary>
    public int Beaten { get; init; }
    /// <summary>Whether the player has claimed the reward.</summary>
    [JsonPropertyName("IsPaid")]
    public bool IsRewardClaimed { get; init; }

    /// <summary>Place and score when the player last saw the standings.</summary>
    public int SeenPlace { get; init; }
    public int SeenScore { get; init; }

    /// <summary>When the standings last opened automatically.</summary>
    [JsonPropertyName("ShownOn")]
    public DateTime StandingsShownOn { get; init; }
    /// <summary>How often the standings opened automatically on the day given by StandingsShownOn.</summary>
    public int TimesShown { get; init; }

    [JsonIgnore] public RaceStatus Status => JoinedAt is null ? RaceStatus.Open : EndedAt is null ? RaceStatus.Active : RaceStatus.Concluded;

    /// <param name="points">Can be 0 in a hunt, if no item was found.</param>
    public RaceProgress WithWin(int points, DateTime now) =>
        this with { Score = Score + points, ScoredAt = points > 0 ? now : ScoredAt, WinStreak = WinStreak + 1 };

    public RaceProgress WithLoss() => this with { WinStreak = 0 };

    /// <summary>Whether the standings should open automatically now.</summary>
    public bool IsShowDue(DateTime now) =>
        StandingsShownOn.Date != now.Date || (TimesShown < MaxShowsPerDay && Score - SeenScore >= MinScoreBetweenShows);

    public RaceProgress WithAutomaticShow(DateTime now) =>
        this with { StandingsShownOn = now, TimesShown = StandingsShownOn.Date == now.Date ? TimesShown + 1 : 1 };
}
