namespace Trillium.Events;

/// <summary>The seasons of an event that the player is in or has left. It is a value that needs no game: whatever changes makes a new one.</summary>
/// <param name="All">By their names.</param>
/// <param name="GoOn">What the player has in a season that lasts so much longer than it was to; null where they cannot go on in it.</param>
/// <param name="Adapt">What the player has once newer settings take the place of those of the running season; null where they do not.</param>
/// <param name="IsOwing">Whether there is still a box of a season to be taken.</param>
sealed record SeasonList<TConfig, TProgress>(Dictionary<string, Season<TConfig, TProgress>> All, Func<TProgress, TimeSpan, TProgress?> GoOn,
    Func<TProgress, TConfig, TConfig, TProgress?> Adapt, Func<Season<TConfig, TProgress>, bool> IsOwing)
    where TConfig : DefaultEventConfig
    where TProgress : class, new()
{
    /// <summary>So many that were left are kept whole, for devices which are still in them. Of so many before those only the dates are kept: a device
    /// that was away for longer does not begin them again, and is not paid twice.</summary>
    const int KeptSeasons = 3, KnownSeasons = 12;

    /// <summary>The oldest that the player has not left.</summary>
    public Season<TConfig, TProgress>? Joined => All.Values.Where(season => !season.IsLeft).MinBy(season => season.Start);

    public SeasonList<TConfig, TProgress> With(Season<TConfig, TProgress> season) => this with { All = new(All) { [season.Name] = season } };

    public SeasonList<TConfig, TProgress> Without(Season<TConfig, TProgress> season) =>
        this with { All = All.Where(each => each.Key != season.Name).ToDictionary() };

    /// <param name="until">When it was to end; the last of all dates where it was switched off.</param>
    public SeasonList<TConfig, TProgress> Leave(Season<TConfig, TProgress> season, DateTime? until)
    {
        var list = With(season with { IsLeft = true, LeftFor = until });
        var settled = list.All.Values.Where(each => each.IsLeft && !IsOwing(each)).OrderByDescending(each => each.Start);
        return settled.Index().Skip(KeptSeasons).Aggregate(list, (rest, each) => each.Index < KeptSeasons + KnownSeasons
            ? rest.With(each.Item with { Config = null, Progress = null, LeftFor = each.Item.End ?? each.Item.LastsUntil })
            : rest.Without(each.Item));
    }

    /// <summary>The season that may begin: of several that run, the last in the list. One that the player has left comes again only where it was
    /// made longer since, and once its box is taken; one that was switched off does not.</summary>
    public Season<TConfig, TProgress>? Next(TConfig[] configs, DateTime now)
    {
        foreach (var config in configs.Reverse())
        {
            var number = config.GetSeason(now);
            if (!config.Enable || !config.IsInSeason(now) || config.GetSeasonStartDate(number) is not { } start) continue;
            var next = new Season<TConfig, TProgress>(config.Key, start, number, config, new());
            var left = All.Values.Where(each => each.IsLeft && each.Key == config.Key && each.Start >= start && !each.IsAhead(now)).ToArray();
            if (!Array.TrueForAll(left, former => former.LastsUntil < next.End && !IsOwing(former))) continue;
            var same = Array.Find(left, former => former.Start == start && former.Config is not null);
            return same is not null && Renew(same, config, now) is { } renewed ? renewed with { IsLeft = false } : next;
        }
        return null;
    }

    /// <summary>The same season under newer settings, as far as nobody loses by them; null where they change nothing in it, or it is over.</summary>
    public Season<TConfig, TProgress>? Renew(Season<TConfig, TProgress> season, TConfig newer, DateTime now)
    {
        var (running, number) = (season.Config!, newer.GetSeason(season.Start));
        if (!newer.Enable || newer.GetSeasonStartDate(number) != season.Start || newer.IsSeasonOver(number, now)) return null;
        var (longer, former) = (newer.GetSeasonEndDate(number) - season.End, season.Progress ?? new());
        var adapted = Adapt(former, running, newer);
        if (!(longer > TimeSpan.Zero || (adapted is not null && longer == TimeSpan.Zero))) return null;
        if (GoOn(adapted ?? former, longer.Value) is not { } progress) return null;
        var config = adapted is not null ? newer : running with { StartDate = newer.StartDate, EndDate = newer.EndDate, Loop = newer.Loop };
        return season with { Number = number, Config = config, Progress = progress };
    }
}
