namespace Trillium.Events;

/// <summary>Calculates the standings of a race at any time from the generated results of the opponents.</summary>
public sealed class Race
{
    /// <summary>When the player joined the race, in UTC.</summary>
    readonly DateTime start;
    readonly Opponent[] opponents;

    sealed record Opponent(ParticipantData Data, (double Hour, int Points)[] Wins);

    /// <param name="progress">Progress of a player who has joined.</param>
    public Race(TournamentEventConfig config, int season, RaceProgress progress)
    {
        start = progress.JoinedAt!.Value.ToUniversalTime();
        // Earlier versions of the game did not store how many hours were left.
        var hoursLeft = progress.Hours > 0 ? progress.Hours : (config.GetSeasonEndDate(season)!.Value - progress.JoinedAt.Value).TotalHours;
        var kinds = FindGroup(config, season, hoursLeft, progress.MoreHours.Sum()).BotConfigs;
        var (extraLevelsPerHour, extraWinRate) = (config.DDASetting?.MatchRateAdjustStep * progress.Difficulty ?? 0,
            config.DDASetting?.WinRateAdjustStep * progress.Difficulty ?? 0);
        // A player who has joined on two devices has the opponents of both: take only as many as the race allows.
        opponents = [.. progress.Opponents.Take(config.ParticipantCount - 1).Select(participant =>
        {
            var kind = kinds[Math.Min(participant.Bot, kinds.Length - 1)];
            return new Opponent(participant, [.. GenerateWins(participant, kind)]);
        })];

        // Generate the results of each extension separately, so that earlier results do not change.
        IEnumerable<(double, int)> GenerateWins(ParticipantData participant, BotConfigureForRemote kind)
        {
            var (startHour, seed) = (0d, participant.Seed);
            foreach (var periodHours in progress.MoreHours.Prepend(hoursLeft))
            {
                foreach (var (hour, points) in (participant with { Seed = seed++ }).Play(kind, periodHours,
                    Math.Max(0, kind.AvgMatchesPerHour + extraLevelsPerHour),
                    kind.WinRate + extraWinRate))
                    yield return (startHour + hour, points);
                startHour += periodHours;
            }
        }
    }

    /// <summary>Creates the opponents of a player who joins when this many hours are left.</summary>
    public static ParticipantData[] CreateOpponents(TournamentEventConfig config, int season, double hoursLeft,
        IReadOnlyList<GameEventUser> people, Random random)
    {
        int[] kindIndexes = [.. FindGroup(config, season, hoursLeft, extensionHours: 0).AssignKinds(people.Count)];
        random.Shuffle(kindIndexes);
        return [.. people.Select((user, i) => new ParticipantData(user.DisplayName, user.Country, kindIndexes[i], random.Next()))];
    }

    /// <summary>Returns the standings at a UTC time, from the first place on.</summary>
    public Standing[] GetStandings(DateTime now, RaceProgress progress, GameEventUser player)
    {
        var currentHour = (now - start).TotalHours;
        return
        [
            .. opponents.Select(opponent =>
            {
                var (score, lastWinHour) = (0, 0d);
                foreach (var win in opponent.Wins)
                {
                    if (win.Hour > currentHour || win.Points == 0) continue;
                    (score, lastWinHour) = (score + win.Points, Math.Max(lastWinHour, win.Hour));
                }
                return (opponent.Data.Name, opponent.Data.Country, Score: score, LastWinHour: lastWinHour, IsUser: false);
            })
            .Append((Name: player.DisplayName, player.Country, progress.Score, LastWinHour: (progress.ScoredAt.ToUniversalTime() - start).TotalHours,
                IsUser: true))
            .OrderByDescending(participant => participant.Score).ThenBy(participant => participant.LastWinHour)
            .Select((participant, i) => new Standing(i + 1, participant.Name, participant.Country, participant.Score, participant.IsUser)),
        ];
    }

    /// <param name="extensionHours">Hours by which the season has been extended since the player joined.</param>
    public static GroupBotForConfig FindGroup(TournamentEventConfig config, int season, double hoursLeft, double extensionHours)
    {
        var originalHours = (config.GetSeasonEndDate(season)!.Value - config.GetSeasonStartDate(season)!.Value).TotalHours - extensionHours;
        return config.FindGroup(hoursLeft / originalHours, originalHours);
    }
}
