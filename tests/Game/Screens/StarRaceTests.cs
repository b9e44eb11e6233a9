using Trillium.Events;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>The star race with the settings that are shipped with the game.</summary>
public sealed class StarRaceTests : IDisposable
{
    const int Weeks = 9, Players = 60;

    readonly FreshGame fresh = new();

    public void Dispose() => fresh.Dispose();

    [Theory]
    [InlineData(3, 0.2, 0.4)]
    [InlineData(12, 0.45, 0.55)]
    public void Opponents_adapt_to_players_with_few_and_with_many_levels_a_day(int levelsADay, double minShare, double maxShare)
    {
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait();
        var config = GameEventConfig.FetchEvents<TournamentEventConfig>("tournamentV2", EventsJson.Default).First(race => race.Enable);
        var paid = Enumerable.Range(0, Players).Sum(seed => CountPaidRaces(config, levelsADay, new(seed)));
        Assert.InRange(paid / (double)(Weeks * Players), minShare, maxShare);
    }

    /// <summary>Returns in how many races a new player gets a reward who wins two of three levels.</summary>
    static int CountPaidRaces(TournamentEventConfig config, int levelsADay, Random random)
    {
        var (paid, difficulty) = (0, 0);
        for (var season = 1; season <= Weeks; season++)
        {
            var end = config.GetSeasonEndDate(season)!.Value;
            // Players are only invited after some levels, and to the first race even later.
            var days = 7 - (season > 1 ? random.Next(1, 13) : config.LevelUnlock) / (double)levelsADay;
            var joined = new RaceProgress
            {
                JoinedAt = end.AddDays(-days), ScoredAt = end, Hours = 24 * days, Difficulty = difficulty,
                Opponents = Race.CreateOpponents(config, season, 24 * days,
                    [.. Enumerable.Range(1, config.RunnerCount - 1).Select(i => new GameEventUser($"{i}", "NZ"))], random),
            };
            for (var wins = (int)(levelsADay * days); wins > 0; wins--)
            {
                while (random.Next(3) == 0) joined = joined.WithLoss();
                joined = joined.WithWin(config.GetPoints(joined.WinStreak), end);
            }
            var standings = new Race(config, season, joined).GetStandings(end, joined, new("You", "NZ"));
            var own = standings.Single(standing => standing.IsUser);
            if (config.GetRewards(own.Place).Length > 0) paid++;
            difficulty = config.DDASetting!.GetNextDifficulty(difficulty, own.Place, standings.Length, own.Score);
        }
        return paid;
    }
}
