using Trillium.Engine;
using Trillium.Events;

namespace Trillium.Tests;

/// <summary>Tests the scores of the simulated opponents in a race, and the ranking.</summary>
public sealed class RaceTests
{
    static readonly DateTime monday = new(2024, 5, 6, 0, 0, 0, DateTimeKind.Utc);
    static readonly GameEventUser player = new("You", "NZ");

    public RaceTests() => _ = new Game();

    static BotConfigureForRemote CreateBot(float levelsPerHour, float shareOfOpponents, params float[] curve) => new()
    {
        WinRate = 0.7f, AvgMatchesPerHour = levelsPerHour, MinScore = 1, MaxScore = 5, ActiveRate = shareOfOpponents, GrowthCurve = curve,
    };

    static TournamentEventConfig CreateConfig(params GroupBotForConfig[] groups) => new()
    {
        StartDate = monday, Loop = new(EventLoopType.Day, 7, 0), Enable = true,
        LevelUnlock = 15, MaxUsersAllow = 30, MaximumPoint = 300, WinStreak = [1, 2, 3, 5], GroupsBot = groups,
        DDASetting = new() { MinStable = 0.1f, MaxStable = 0.5f, WinRateAdjustStep = 0.03f, MatchRateAdjustStep = 0.02f, LimitLevel = 4 },
    };

    static readonly TournamentEventConfig defaultConfig = CreateConfig(new GroupBotForConfig
    {
        ActiveRate = 1,
        BotConfigs = [CreateBot(0.8f, 0.2f, 0, 0.2f, 0.45f, 0.7f, 1), CreateBot(0.35f, 0.4f), CreateBot(0.1f, 0.4f, 0, 0.4f, 0.6f, 0.8f, 1)],
    });

    static RaceProgress CreateProgress(TournamentEventConfig config, DateTime now, int seed, int difficulty = 0) => new()
    {
        JoinedAt = now, ScoredAt = now, Hours = (monday.AddDays(7) - now).TotalHours, Difficulty = difficulty,
        Opponents = Race.CreateOpponents(config, 1, (monday.AddDays(7) - now).TotalHours,
            [.. Enumerable.Range(0, 29).Select(i => new GameEventUser($"{i}", "NZ"))], new(seed)),
    };

    [Theory]
    [InlineData(0)]
    [InlineData(80)]
    [InlineData(166.5)]
    public void Opponents_score_gradually_and_stop_at_the_end_of_the_race(double joinedAfterHours)
    {
        foreach (var config in new[] { defaultConfig, CreateConfig() })
            for (var seed = 0; seed < 10; seed++)
            {
                var progress = CreateProgress(config, monday.AddHours(joinedAfterHours), seed);
                var race = new Race(config, 1, progress);
                Dictionary<string, int> scores = [];
                for (var now = progress.JoinedAt!.Value; now < monday.AddDays(7); now = now.AddMinutes(10))
                    foreach (var standing in race.GetStandings(now, progress, player).Where(standing => !standing.IsUser))
                    {
                        var gain = standing.Score - scores.GetValueOrDefault(standing.Name);
                        Assert.InRange(gain, 0, 25);
                        scores[standing.Name] = standing.Score;
                    }
                Assert.Equal(29, scores.Count);
                Assert.Equal(race.GetStandings(monday.AddDays(7), progress, player), race.GetStandings(monday.AddDays(30), progress, player));
            }
    }

    [Fact]
    public void Race_joined_on_two_devices_has_no_extra_opponents()
    {
        var progress = CreateProgress(defaultConfig, monday, seed: 1);
        progress = progress with { Opponents = [.. progress.Opponents, .. CreateProgress(defaultConfig, monday, seed: 2).Opponents] };
        Assert.Equal(30, new Race(defaultConfig, 1, progress).GetStandings(monday.AddDays(7), progress, player).Length);
    }

    [Fact]
    public void Race_stored_by_an_earlier_version_without_the_hours_left_continues_unchanged()
    {
        var (progress, now) = (CreateProgress(defaultConfig, monday.AddDays(1), seed: 1), monday.AddDays(5));
        Assert.Equal(new Race(defaultConfig, 1, progress).GetStandings(now, progress, player),
            new Race(defaultConfig, 1, progress with { Hours = 0 }).GetStandings(now, progress, player));
    }

    [Fact]
    public void Scores_of_opponents_show_no_obvious_pattern()
    {
        var progress = CreateProgress(defaultConfig, monday, seed: 1);
        var race = new Race(defaultConfig, 1, progress);
        // For each opponent, the minutes in which it gains points, and how many points.
        var gains = new Dictionary<string, List<(int Minute, int Points)>>();
        var scores = race.GetStandings(monday, progress, player).ToDictionary(standing => standing.Name, standing => standing.Score);
        for (var minute = 1; minute < 7 * 24 * 60; minute++)
            foreach (var standing in race.GetStandings(monday.AddMinutes(minute), progress, player))
            {
                if (standing.Score == scores[standing.Name]) continue;
                if (!gains.TryGetValue(standing.Name, out var opponentGains)) gains[standing.Name] = opponentGains = [];
                opponentGains.Add((minute, standing.Score - scores[standing.Name]));
                scores[standing.Name] = standing.Score;
            }
        Assert.Equal(29, gains.Count);
        Assert.True(gains.Values.SelectMany(opponentGains => opponentGains).GroupBy(gain => gain.Minute).Max(minute => minute.Count()) <= 6);
        foreach (var opponentGains in gains.Values.Where(opponentGains => opponentGains.Count >= 12))
        {
            Assert.True(opponentGains.Select(gain => gain.Points).Distinct().Count() >= 3);
            var intervals = opponentGains.Zip(opponentGains.Skip(1), (one, next) => next.Minute - one.Minute).ToList();
            Assert.True(intervals.GroupBy(interval => interval).Max(equal => equal.Count()) <= opponentGains.Count / 2,
                "an opponent gains points at regular intervals");
        }
        Assert.Equal(29, gains.Values.Select(opponentGains => string.Join(' ', opponentGains)).Distinct().Count());
    }

    [Fact]
    public void Wins_of_an_opponent_follow_its_win_rate_and_score_range()
    {
        const int raceCount = 50, hours = 168;
        var wins = Enumerable.Range(0, raceCount)
            .SelectMany(seed => new ParticipantData("", "", 0, seed).Play(CreateBot(1, 1), hours, 1, 0.7)).ToList();
        Assert.Equal([1, 2, 3, 4, 5], wins.Select(win => win.Points).Distinct().Order());
        Assert.InRange(wins.Count / (double)(raceCount * hours), 0.66, 0.73);
    }

    [Fact]
    public void Number_of_simulated_wins_is_limited_in_long_races() =>
        Assert.InRange(
            new ParticipantData("", "", 0, 1).Play(CreateBot(1, 1), periodHours: 1e9, levelsPerHour: 60, winRate: 1).Count(), 1000, 100_000);

    [Fact]
    public void Level_without_points_does_not_cost_the_place_in_a_tie()
    {
        var (progress, end) = (CreateProgress(defaultConfig, monday, seed: 1), monday.AddDays(7));
        var race = new Race(defaultConfig, 1, progress);
        var early = progress.WithWin(race.GetStandings(end, progress, player)[0].Score, monday);
        Assert.All([early, early.WithWin(0, end)], each => Assert.True(race.GetStandings(end, each, player)[0].IsUser));
    }

    [Fact]
    public void Difficulty_changes_the_speed_of_the_opponents()
    {
        int SumBestScores(int difficulty) => Enumerable.Range(0, 20).Sum(seed =>
        {
            var progress = CreateProgress(defaultConfig, monday, seed, difficulty);
            return new Race(defaultConfig, 1, progress).GetStandings(monday.AddDays(7), progress, player)[0].Score;
        });
        Assert.True(SumBestScores(-4) < SumBestScores(0) && SumBestScores(0) < SumBestScores(4));
    }

    [Fact]
    public void Equal_scores_are_ranked_by_the_time_they_were_reached()
    {
        var progress = CreateProgress(defaultConfig, monday, seed: 3);
        var race = new Race(defaultConfig, 1, progress);
        Assert.Equal(30, race.GetStandings(monday, progress, player).Single(standing => standing.IsUser).Place);
        var now = monday.AddDays(3);
        var standings = race.GetStandings(now, progress, player);
        var rival = standings[9];
        Standing GetOwnStanding(DateTime scoredAt) =>
            race.GetStandings(now, progress with { Score = rival.Score, ScoredAt = scoredAt }, player).Single(standing => standing.IsUser);
        var equalCount = standings.Count(standing => standing.Score == rival.Score);
        var aheadCount = standings.Count(standing => standing.Score > rival.Score);
        Assert.Equal((aheadCount + 1, aheadCount + 1 + equalCount), (GetOwnStanding(monday).Place, GetOwnStanding(now).Place));
        Assert.Equal(Enumerable.Range(1, 30), standings.Select(standing => standing.Place));
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(0.51, 0)]
    [InlineData(0.5, 1)]
    [InlineData(0.3, 1)]
    [InlineData(0.2, 2)]
    [InlineData(1.1, 0)]
    public void Group_of_opponents_depends_on_the_share_of_the_race_that_is_left(double remainingShare, int groupIndex)
    {
        var config = CreateConfig(new[] { 1, 0.5f, 0.25f }
            .Select(rate => new GroupBotForConfig { ActiveRate = rate, BotConfigs = [CreateBot(1, 1)] }).ToArray());
        Assert.Same(config.GroupsBot![groupIndex], config.FindGroup(remainingShare, 168));
    }

    [Theory]
    [InlineData(new[] { 0.2f, 0.4f, 0.4f }, 6, 12, 11)]
    [InlineData(new[] { 0.1f, 0.1f, 0.1f }, 3, 3, 23)]
    [InlineData(new[] { 1f, 1f, 1f }, 29, 0, 0)]
    public void Opponents_are_distributed_by_the_share_of_each_kind(float[] shares, params int[] counts)
    {
        var kinds = new GroupBotForConfig { BotConfigs = [.. shares.Select(share => CreateBot(1, share))] }.AssignKinds(29).ToList();
        Assert.Equal(counts, Enumerable.Range(0, 3).Select(kind => kinds.Count(each => each == kind)));
    }

    [Theory]
    [InlineData(0.25, 0.25, new float[0])]
    [InlineData(0, 0, new[] { 0, 0.5f, 1 })]
    [InlineData(0.25, 0.25, new[] { 0, 0.5f, 1 })]
    [InlineData(0.75, 0.5, new[] { 0, 0.75f, 0.8f })]
    [InlineData(0.9, 0.75, new[] { 0, 0.8f, 0.8f })]
    [InlineData(0.1, 0, new[] { 0.3f, 0.6f, 1 })]
    [InlineData(0.99, 0.99, new[] { 1f })]
    public void Growth_curve_determines_when_a_share_of_the_levels_is_played(double playedFraction, double timeFraction, float[] curve) =>
        Assert.Equal(timeFraction, CreateBot(1, 1, curve).GetTime(playedFraction), 0.01);

    [Theory]
    [InlineData(1, "First Place!")]
    [InlineData(4, "4th Place")]
    [InlineData(11, "11th Place")]
    [InlineData(13, "13th Place")]
    [InlineData(21, "21st Place")]
    [InlineData(22, "22nd Place")]
    [InlineData(30, "30th Place")]
    public void Title_of_a_place_has_the_correct_ordinal(int place, string title) => Assert.Equal(title, PlaceNames.GetTitle(place));

    [Theory]
    [InlineData(0, 2, 20, 19, 0)]
    [InlineData(0, 2, 20, 20, 1)]
    [InlineData(0, 3, 20, 99, 0)]
    [InlineData(0, 10, 20, 99, -1)]
    [InlineData(0, 1, 1, 20, 1)]
    [InlineData(4, 1, 30, 99, 4)]
    [InlineData(-4, 30, 30, 99, -4)]
    [InlineData(0, 10, 20, 8, -1, 8)]
    [InlineData(0, 10, 20, 7, 0, 8)]
    [InlineData(0, 15, 20, 20, -1, 0, 0.8f)]
    [InlineData(0, 16, 20, 20, -2, 0, 0.8f)]
    [InlineData(-3, 16, 20, 20, -4, 0, 0.8f)]
    public void Next_difficulty_depends_on_place_and_score(int difficulty, int place, int runnerCount, int score, int expected, int leastScore = 0,
        float? farBehind = null) =>
        Assert.Equal(expected,
            (defaultConfig.DDASetting! with { LeastScore = leastScore, FarBehind = farBehind })
                .GetNextDifficulty(difficulty, place, runnerCount, score));
}
