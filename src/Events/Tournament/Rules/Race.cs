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
        start = joined.JoinedAt!.Value;
        var hours = HoursLeft(config, season, start);
        var kinds = GroupAt(config, season, start).BotConfigs;
        var (levels, wins) = (config.DDASetting?.MatchRateAdjustStep * joined.Difficulty ?? 0, config.DDASetting?.WinRateAdjustStep * joined.Difficulty ?? 0);
        opponents = [.. joined.Opponents.Select(runner =>
        {
            var kind = kinds[Math.Min(runner.Bot, kinds.Length - 1)];
            return new Opponent(runner, [.. runner.Play(kind, hours, Math.Max(0, kind.AvgMatchesPerHour + levels), kind.WinRate + wins)]);
        })];
    }

    /// <summary>Makes opponents of some people for a player who joins now.</summary>
    public static ParticipantData[] Gather(TournamentEventConfig config, int season, DateTime now, IReadOnlyList<GameEventUser> people, Random random)
    {
        int[] kinds = [.. GroupAt(config, season, now).Share(people.Count)];
        random.Shuffle(kinds);
        return [.. people.Select((user, i) => new ParticipantData(user.DisplayName, user.Country, kinds[i], random.Next()))];
    }

    /// <summary>All places at a moment, from the first on. Of two with the same score the one is in front who had it first.</summary>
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
                    if (win.Hour > hour) continue;
                    (score, since) = (score + win.Points, Math.Max(since, win.Hour));
                }
                return (opponent.Data.Name, opponent.Data.Country, Score: score, Since: since, IsUser: false);
            })
            .Append((Name: player.DisplayName, player.Country, progress.Score, Since: (progress.ScoredAt - start).TotalHours, IsUser: true))
            .OrderByDescending(runner => runner.Score).ThenBy(runner => runner.Since)
            .Select((runner, i) => new Standing(i + 1, runner.Name, runner.Country, runner.Score, runner.IsUser)),
        ];
    }

    static GroupBotForConfig GroupAt(TournamentEventConfig config, int season, DateTime moment)
    {
        var length = HoursLeft(config, season, config.GetSeasonStartDate(season)!.Value);
        return config.GroupFor(HoursLeft(config, season, moment) / length, length);
    }

    static double HoursLeft(TournamentEventConfig config, int season, DateTime moment) => (config.GetSeasonEndDate(season)!.Value - moment).TotalHours;
}
