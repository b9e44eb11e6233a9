namespace Trillium.Events;

/// <summary>Immutable list of an event's seasons that the player has joined or left. Changes return a new list.</summary>
/// <param name="All">The seasons by <see cref="Season{TConfig, TProgress}.Name"/>.</param>
/// <param name="ExtendProgress">Returns the progress for a season that has been extended by this time; null if the player cannot continue in
/// it.</param>
/// <param name="ApplyChanges">Applies what a newer configuration changes during a season. Returns null if that is nothing for now.</param>
/// <param name="HasPendingBox">Whether the player has earned a reward box in the season and not claimed it yet.</param>
/// <param name="HasChanged">Whether a configuration has changed since this device last applied it to a season.</param>
/// <param name="IsProgressKept">Whether the progress is kept if the event is disabled and enabled again.</param>
sealed record SeasonList<TConfig, TProgress>(Dictionary<string, Season<TConfig, TProgress>> All, Func<TProgress, TimeSpan, TProgress?> ExtendProgress,
    Func<TProgress, TConfig, TConfig, (TProgress Progress, TConfig Config)?> ApplyChanges, Func<Season<TConfig, TProgress>, bool> HasPendingBox,
    Func<TConfig, bool> HasChanged, bool IsProgressKept)
    where TConfig : DefaultEventConfig
    where TProgress : class, new()
{
    /// <summary>Recent past seasons are stored completely, because other devices may still be in them. Of older ones only the dates are stored, so
    /// that they do not begin again.</summary>
    const int MaxCompleteSeasons = 3, MaxDateOnlySeasons = 12;

    /// <summary>The season that the player is in: the oldest that they have not left. Null if there is none.</summary>
    public Season<TConfig, TProgress>? Joined => All.Values.Where(season => !season.IsLeft).MinBy(season => season.Start);

    /// <summary>Whether so many later seasons were left that this one must have been, too, and was then removed. A device that was not used for months
    /// has brought it back. Seasons in the future do not count: the player has left them while the clock was wrong.</summary>
    public bool WasRemoved(Season<TConfig, TProgress> season, DateTime now) =>
        All.Values.Count(each => each.IsLeft && each.Start > season.Start && !each.IsInFuture(now)) >= MaxCompleteSeasons + MaxDateOnlySeasons;

    public SeasonList<TConfig, TProgress> With(Season<TConfig, TProgress> season) => this with { All = new(All) { [season.Name] = season } };

    public SeasonList<TConfig, TProgress> Without(Season<TConfig, TProgress> season) =>
        this with { All = All.Where(each => each.Key != season.Name).ToDictionary() };

    /// <summary>Marks a season as left, and removes what is no longer needed of older ones.</summary>
    /// <param name="plannedEnd">Planned end of the season; the maximum date if the event has been disabled.</param>
    public SeasonList<TConfig, TProgress> Leave(Season<TConfig, TProgress> season, DateTime? plannedEnd)
    {
        var list = With(season with { IsLeft = true, LeftFor = plannedEnd });
        var leftSeasons = list.All.Values.Where(each => each.IsLeft && !HasPendingBox(each)).OrderByDescending(each => each.End ?? each.EndToExceed);
        return leftSeasons.Index().Skip(MaxCompleteSeasons).Aggregate(list, (result, each) => each.Index < MaxCompleteSeasons + MaxDateOnlySeasons
            ? result.With(each.Item with { Config = null, Progress = null, LeftFor = each.Item.End ?? each.Item.EndToExceed })
            : result.Without(each.Item));
    }

    /// <summary>Returns the season that can begin now; null if there is none. A season that the player has left can begin again if it was extended or
    /// enabled since.</summary>
    public Season<TConfig, TProgress>? FindJoinable(TConfig[] configs, DateTime now)
    {
        foreach (var config in configs.Reverse())
        {
            var number = config.GetSeason(now);
            if (!config.Enable || !config.IsInSeason(now) || config.GetSeasonStartDate(number) is not { } start) continue;
            var next = new Season<TConfig, TProgress>(config.Key, start, number, config, new());
            var leftSeasons =
                All.Values.Where(each => each.IsLeft && each.Key == config.Key && each.Start >= start && !each.IsInFuture(now)).ToArray();
            if (!Array.TrueForAll(leftSeasons, previous => previous.EndToExceed < next.End && !HasPendingBox(previous))) continue;
            if (leftSeasons.Where(each => each.Start == start).MaxBy(each => each.Restarts) is not { } sameSeason) return next;
            // Another device has newer settings, which have disabled the event.
            if (sameSeason.WasDisabled && !HasChanged(config)) continue;
            return Resume(sameSeason, config, now) ?? next with { Restarts = sameSeason.Restarts + 1 };
        }
        return null;
    }

    /// <summary>Continues a season that the player has left, with their progress. Returns null if it has to start anew.</summary>
    Season<TConfig, TProgress>? Resume(Season<TConfig, TProgress> leftSeason, TConfig config, DateTime now)
    {
        if (leftSeason.Config is null || (leftSeason.WasDisabled && !IsProgressKept)) return null;
        var resumed = WithConfig(leftSeason, config, now) ?? (leftSeason.WasDisabled ? leftSeason : null);
        return resumed is null ? null : resumed with { IsLeft = false };
    }

    /// <summary>Applies a later end and the changes that the event allows during a season. Returns null if there are none.</summary>
    public Season<TConfig, TProgress>? WithConfig(Season<TConfig, TProgress> season, TConfig newConfig, DateTime now)
    {
        var (oldConfig, number) = (season.Config!, newConfig.GetSeason(season.Start));
        if (!newConfig.Enable || newConfig.GetSeasonStartDate(number) != season.Start || newConfig.IsSeasonOver(number, now)) return null;
        var (extension, oldProgress) = (newConfig.GetSeasonEndDate(number) - season.End, season.Progress ?? new());
        var changed = ApplyChanges(oldProgress, oldConfig, newConfig);
        if (!(extension > TimeSpan.Zero || (changed is not null && extension == TimeSpan.Zero))) return null;
        if (ExtendProgress(changed?.Progress ?? oldProgress, extension.Value) is not { } progress) return null;
        var config = (changed?.Config ?? oldConfig) with { StartDate = newConfig.StartDate, EndDate = newConfig.EndDate, Loop = newConfig.Loop };
        return season with { Number = number, OriginalNumber = season.TurnNumber, Config = config, Progress = progress };
    }
}
