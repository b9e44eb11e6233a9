namespace Trillium.Events;

/// <summary>A race with the player in it: who wins how much at what time, and so how it stands at any moment. It only calculates.</summary>
public sealed class Race
{
    readonly DateTime start;
    readonly Opponent[] opponents;

    sealed record Opponent(ParticipantData Data, (double Hour, int Points)[] Wins);

    /// <param name="joined">The player has joined.</param>
    public Race(TournamentEventConfig config, int season, RaceProgress joined)
    {
        start = joined.JoinedAt!.Value.ToUniversalTime();
        // Earlier versions have not kept the length of a race.
        var hours = joined.Hours > 0 ? joined.Hours : (config.GetSeasonEndDate(season)!.Value - joined.JoinedAt.Value).TotalHours;
        var kinds = GroupFor(config, season, hours, joined.MoreHours.Sum()).BotConfigs;
        var (levels, wins) = (config.DDASetting?.MatchRateAdjustStep * joined.Difficulty ?? 0,
            config.DDASetting?.WinRateAdjustStep * joined.Difficulty ?? 0);
        // Who has joined on two devices has the opponents of both.
        opponents = [.. joined.Opponents.Take(config.Runners - 1).Select(runner =>
        {
            var kind = kinds[Math.Min(runner.Bot, kinds.Length - 1)];
            return new Opponent(runner, [.. Run(runner, kind)]);
        })];

        // Whatever was won before a race was made longer stays as it is.
        IEnumerable<(double, int)> Run(ParticipantData runner, BotConfigureForRemote kind)
        {
            var (begin, seed) = (0d, runner.Seed);
            foreach (var stretch in joined.MoreHours.Prepend(hours))
            {
                foreach (var (hour, points) in (runner with { Seed = seed++ }).Play(kind, stretch, Math.Max(0, kind.AvgMatchesPerHour + levels),
                    kind.WinRate + wins))
                    yield return (begin + hour, points);
                begin += stretch;
            }
        }
    }

    /// <summary>Makes opponents of some people for a player who joins when so many hours are left.</summary>
    public static ParticipantData[] Gather(TournamentEventConfig config, int season, double hours, IReadOnlyList<GameEventUser> people, Random random)
    {
        int[] kinds = [.. GroupFor(config, season, hours, moreHours: 0).Share(people.Count)];
        random.Shuffle(kinds);
        return [.. people.Select((user, i) => new ParticipantData(user.DisplayName, user.Country, kinds[i], random.Next()))];
    }

    /// <summary>All places at a universal moment, from the first on. Of two with the same score the one is in front who had it first.</summary>
    public Standing[] At(DateTime now, RaceProgress progress, GameEventUser player)
    {
        var hour = (now - start).TotalHours;
        return
        [
            .. opponents.Select(opponent =>
            {
                var (score, since) = (0, 0d);
                foreach (var win in opponent.Wins)
                {
                    if (win.Hour > hour || win.Points == 0) continue;
                    (score, since) = (score + win.Points, Math.Max(since, win.Hour));
                }
                return (opponent.Data.Name, opponent.Data.Country, Score: score, Since: since, IsUser: false);
            })
            .Append((Name: player.DisplayName, player.Country, progress.Score, Since: (progress.ScoredAt.ToUniversalTime() - start).TotalHours,
                IsUser: true))
            .OrderByDescending(runner => runner.Score).ThenBy(runner => runner.Since)
            .Select((runner, i) => new Standing(i + 1, runner.Name, runner.Country, runner.Score, runner.IsUser)),
        ];
    }

    /// <param name="moreHours">The season has become so much longer since they joined.</param>
    public static GroupBotForConfig GroupFor(TournamentEventConfig config, int season, double hours, double moreHours)
    {
        var length = (config.GetSeasonEndDate(season)!.Value - config.GetSeasonStartDate(season)!.Value).TotalHours - moreHours;
        return config.GroupFor(hours / length, length);
    }
}
