namespace Trillium.Events;

/// <summary>Immutable list of the seasons that the player has joined or left. Changes return a new list.</summary>
/// <param name="All">The seasons by name.</param>
/// <param name="ExtendProgress">Returns the progress for a season that has been extended by this time; null if the player cannot continue in
/// it.</param>
/// <param name="AdaptProgress">Returns the progress to continue with under a newer configuration; null if that only applies from the next season
/// on.</param>
/// <param name="HasPendingBox">Whether the player has not yet claimed a reward box of the season.</param>
/// <param name="IsProgressKept">Whether the progress is kept if the event is disabled and enabled again. If not, the season starts anew.</param>
sealed record SeasonList<TConfig, TProgress>(Dictionary<string, Season<TConfig, TProgress>> All, Func<TProgress, TimeSpan, TProgress?> ExtendProgress,
    Func<TProgress, TConfig, TConfig, TProgress?> AdaptProgress, Func<Season<TConfig, TProgress>, bool> HasPendingBox, bool IsProgressKept)
    where TConfig : DefaultEventConfig
    where TProgress : class, new()
{
    /// <summary>Number of left seasons that are stored completely, because other devices may still be in them, and of older ones of which only the
    /// dates are stored. Without the dates, a device that was offline for a long time would begin and pay them again.</summary>
    const int MaxCompleteSeasons = 3, MaxDateOnlySeasons = 12;

    /// <summary>The oldest that the player has not left.</summary>
    public Season<TConfig, TProgress>? Joined => All.Values.Where(season => !season.IsLeft).MinBy(season => season.Start);

    public SeasonList<TConfig, TProgress> With(Season<TConfig, TProgress> season) => this with { All = new(All) { [season.Name] = season } };

    public SeasonList<TConfig, TProgress> Without(Season<TConfig, TProgress> season) =>
        this with { All = All.Where(each => each.Key != season.Name).ToDictionary() };

    /// <param name="plannedEnd">Planned end of the season; the maximum date if the event has been disabled.</param>
    public SeasonList<TConfig, TProgress> Leave(Season<TConfig, TProgress> season, DateTime? plannedEnd)
    {
        var list = With(season with { IsLeft = true, LeftFor = plannedEnd });
        var claimed = list.All.Values.Where(each => each.IsLeft && !HasPendingBox(each)).OrderByDescending(each => each.End ?? each.PlannedEnd);
        return claimed.Index().Skip(MaxCompleteSeasons).Aggregate(list, (rest, each) => each.Index < MaxCompleteSeasons + MaxDateOnlySeasons
            ? rest.With(each.Item with { Config = null, Progress = null, LeftFor = each.Item.End ?? each.Item.PlannedEnd })
            : rest.Without(each.Item));
    }

    /// <summary>Returns the season that may begin; if several are running, that of the last configuration. A season that the player has left begins
    /// again only if it has been extended or enabled again since, and its reward box was claimed.</summary>
    public Season<TConfig, TProgress>? FindNext(TConfig[] configs, DateTime now)
    {
        foreach (var config in configs.Reverse())
        {
            var number = config.GetSeason(now);
            if (!config.Enable || !config.IsInSeason(now) || config.GetSeasonStartDate(number) is not { } start) continue;
            var next = new Season<TConfig, TProgress>(config.Key, start, number, config, new());
            var left = All.Values.Where(each => each.IsLeft && each.Key == config.Key && each.Start >= start && !each.IsInFuture(now)).ToArray();
            if (!Array.TrueForAll(left, previous => previous.PlannedEnd < next.End && !HasPendingBox(previous))) continue;
            if (left.Where(each => each.Start == start).MaxBy(each => each.Restarts) is not { } same) return next;
            return Resume(same, config, now) ?? next with { Restarts = same.Restarts + 1 };
        }
        return null;
    }

    /// <summary>Returns a season that the player has left, with their progress; null if it has to start anew.</summary>
    Season<TConfig, TProgress>? Resume(Season<TConfig, TProgress> left, TConfig config, DateTime now)
    {
        if (left.Config is null || (left.WasDisabled && !IsProgressKept)) return null;
        var resumed = WithConfig(left, config, now) ?? (left.WasDisabled ? left : null);
        return resumed is null ? null : resumed with { IsLeft = false };
    }

    /// <summary>Returns the season with a newer configuration, as far as the player loses nothing by it. Null if nothing changes or the season is
    /// over.</summary>
    public Season<TConfig, TProgress>? WithConfig(Season<TConfig, TProgress> season, TConfig newConfig, DateTime now)
    {
        var (running, number) = (season.Config!, newConfig.GetSeason(season.Start));
        if (!newConfig.Enable || newConfig.GetSeasonStartDate(number) != season.Start || newConfig.IsSeasonOver(number, now)) return null;
        var (extension, previous) = (newConfig.GetSeasonEndDate(number) - season.End, season.Progress ?? new());
        var adapted = AdaptProgress(previous, running, newConfig);
        if (!(extension > TimeSpan.Zero || (adapted is not null && extension == TimeSpan.Zero))) return null;
        if (ExtendProgress(adapted ?? previous, extension.Value) is not { } progress) return null;
        var config = adapted is not null ? newConfig
            : running with { StartDate = newConfig.StartDate, EndDate = newConfig.EndDate, Loop = newConfig.Loop };
        return season with { Number = number, Config = config, Progress = progress };
    }
}
