using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>What the player has in a race, and against whom they run.</summary>
public sealed record RaceProgress
{
    /// <summary>The list opens by itself this often a day, and after the first time only when this much was won since it was last seen.</summary>
    const int ShowsADay = 2, ScoreBetweenShows = 5;

    /// <summary>Null until the player joins. As all moments of the race it is universal: opponents run on wherever the player travels.</summary>
    public DateTime? JoinedAt { get; init; }
    /// <summary>How long the race was to go on then.</summary>
    public double Hours { get; init; }
    /// <summary>By how many it was made longer since, each time.</summary>
    public double[] MoreHours { get => field ?? []; init; }
    public ParticipantData[] Opponents { get => field ?? []; init; }
    /// <summary>As it was when the player joined.</summary>
    public int Difficulty { get; init; }

    public int Score { get; init; }
    /// <summary>Since when it has been that.</summary>
    public DateTime ScoredAt { get; init; }
    /// <summary>Levels won since one was lost.</summary>
    public int WinStreak { get; init; }

    /// <summary>From then on nobody moves any more.</summary>
    public DateTime? EndedAt { get; init; }

    /// <summary>How many places were behind the player's in the end. Of two devices the better place holds.</summary>
    public int Beaten { get; init; }
    public bool IsPaid { get; init; }

    /// <summary>What stood in the list when the player last looked.</summary>
    public int SeenPlace { get; init; }
    public int SeenScore { get; init; }

    public DateTime ShownOn { get; init; }
    public int TimesShown { get; init; }

    [JsonIgnore] public RaceStatus Status => JoinedAt is null ? RaceStatus.Open : EndedAt is null ? RaceStatus.Active : RaceStatus.Concluded;

    /// <param name="points">A level of a hunt may bring none.</param>
    public RaceProgress AfterWin(int points, DateTime now) =>
        this with { Score = Score + points, ScoredAt = points > 0 ? now : ScoredAt, WinStreak = WinStreak + 1 };

    public RaceProgress AfterLoss() => this with { WinStreak = 0 };

    /// <summary>Whether it is time that the list opens by itself.</summary>
    public bool IsShowDue(DateTime now) =>
        ShownOn.Date != now.Date || (TimesShown < ShowsADay && Score - SeenScore >= ScoreBetweenShows);

    public RaceProgress AfterShow(DateTime now) => this with { ShownOn = now, TimesShown = ShownOn.Date == now.Date ? TimesShown + 1 : 1 };
}
