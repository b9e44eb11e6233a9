using Trillium.Engine;
using Trillium.Events;

namespace Trillium.Tests;

/// <summary>How opponents run, and how the places are told.</summary>
public sealed class RaceTests
{
    static readonly DateTime monday = new(2024, 5, 6, 0, 0, 0, DateTimeKind.Utc);
    static readonly GameEventUser player = new("You", "NZ");

    public RaceTests() => _ = new Game();

    static BotConfigureForRemote Bot(float levelsPerHour, float share, params float[] curve) => new()
    {
        WinRate = 0.7f, AvgMatchesPerHour = levelsPerHour, MinScore = 1, MaxScore = 5, ActiveRate = share, GrowthCurve = curve,
    };

    static TournamentEventConfig Week(params GroupBotForConfig[] groups) => new()
    {
        StartDate = monday, Loop = new(EventLoopType.Day, 7, 0), Enable = true,
        LevelUnlock = 15, MaxUsersAllow = 30, MaximumPoint = 300, WinStreak = [1, 2, 3, 5], GroupsBot = groups,
        DDASetting = new() { MinStable = 0.1f, MaxStable = 0.5f, WinRateAdjustStep = 0.03f, MatchRateAdjustStep = 0.02f, LimitLevel = 4 },
    };

    static readonly TournamentEventConfig usual = Week(new GroupBotForConfig
    {
        ActiveRate = 1, BotConfigs = [Bot(0.8f, 0.2f, 0, 0.2f, 0.45f, 0.7f, 1), Bot(0.35f, 0.4f), Bot(0.1f, 0.4f, 0, 0.4f, 0.6f, 0.8f, 1)],
    });

    static RaceProgress Join(TournamentEventConfig config, DateTime now, int seed, int difficulty = 0) => new()
    {
        JoinedAt = now, ScoredAt = now, Hours = (monday.AddDays(7) - now).TotalHours, Difficulty = difficulty,
        Opponents = Race.Gather(config, 1, (monday.AddDays(7) - now).TotalHours,
            [.. Enumerable.Range(0, 29).Select(i => new GameEventUser($"{i}", "NZ"))], new(seed)),
    };

    [Theory]
    [InlineData(0)]
    [InlineData(80)]
    [InlineData(166.5)]
    public void Opponents_climb_each_in_their_own_time_and_stand_still_after_the_end(double joinedAfter)
    {
        foreach (var config in new[] { usual, Week() })
            for (var seed = 0; seed < 10; seed++)
            {
                var joined = Join(config, monday.AddHours(joinedAfter), seed);
                var race = new Race(config, 1, joined);
                Dictionary<string, int> scores = [];
                HashSet<(int, string)> gains = [];
                for (var now = joined.JoinedAt!.Value; now < monday.AddDays(7); now = now.AddMinutes(10))
                    foreach (var standing in race.At(now, joined, player).Where(standing => !standing.IsUser))
                    {
                        var gain = standing.Score - scores.GetValueOrDefault(standing.Name);
                        Assert.InRange(gain, 0, 25);
                        scores[standing.Name] = standing.Score;
                    }
                Assert.Equal(29, scores.Count);
                Assert.Equal(race.At(monday.AddDays(7), joined, player), race.At(monday.AddDays(30), joined, player));
            }
    }

    [Fact]
    public void Who_has_joined_on_two_devices_runs_against_no_more_than_others_do()
    {
        var joined = Join(usual, monday, seed: 1);
        joined = joined with { Opponents = [.. joined.Opponents, .. Join(usual, monday, seed: 2).Opponents] };
        Assert.Equal(30, new Race(usual, 1, joined).At(monday.AddDays(7), joined, player).Length);
    }

    [Fact]
    public void A_race_that_an_earlier_version_has_stored_without_its_length_goes_on_as_it_was()
    {
        var (joined, now) = (Join(usual, monday.AddDays(1), seed: 1), monday.AddDays(5));
        Assert.Equal(new Race(usual, 1, joined).At(now, joined, player), new Race(usual, 1, joined with { Hours = 0 }).At(now, joined, player));
    }

    [Fact]
    public void Nobody_can_tell_a_pattern_in_the_opponents()
    {
        var joined = Join(usual, monday, seed: 1);
        var race = new Race(usual, 1, joined);
        // When each of them gains, by the minute, and how much.
        var moves = new Dictionary<string, List<(int Minute, int Gain)>>();
        var former = race.At(monday, joined, player).ToDictionary(standing => standing.Name, standing => standing.Score);
        for (var minute = 1; minute < 7 * 24 * 60; minute++)
            foreach (var standing in race.At(monday.AddMinutes(minute), joined, player))
            {
                if (standing.Score == former[standing.Name]) continue;
                if (!moves.TryGetValue(standing.Name, out var own)) moves[standing.Name] = own = [];
                own.Add((minute, standing.Score - former[standing.Name]));
                former[standing.Name] = standing.Score;
            }
        Assert.Equal(29, moves.Count);
        Assert.True(moves.Values.SelectMany(own => own).GroupBy(move => move.Minute).Max(minute => minute.Count()) <= 6);
        foreach (var own in moves.Values.Where(own => own.Count >= 12))
        {
            Assert.True(own.Select(move => move.Gain).Distinct().Count() >= 3);
            var pauses = own.Zip(own.Skip(1), (one, next) => next.Minute - one.Minute).ToList();
            Assert.True(pauses.GroupBy(pause => pause).Max(equal => equal.Count()) <= own.Count / 2, "one gains by the clock");
        }
        Assert.Equal(29, moves.Values.Select(own => string.Join(' ', own)).Distinct().Count());
    }

    [Fact]
    public void An_opponent_wins_as_often_and_as_much_as_its_kind_says()
    {
        const int races = 50, hours = 168;
        var wins = Enumerable.Range(0, races).SelectMany(seed => new ParticipantData("", "", 0, seed).Play(Bot(1, 1), hours, 1, 0.7)).ToList();
        Assert.Equal([1, 2, 3, 4, 5], wins.Select(win => win.Points).Distinct().Order());
        Assert.InRange(wins.Count / (double)(races * hours), 0.66, 0.73);
    }

    [Fact]
    public void An_opponent_is_soon_worked_out_however_long_the_race() =>
        Assert.InRange(new ParticipantData("", "", 0, 1).Play(Bot(1, 1), hours: 1e9, levelsPerHour: 60, winRate: 1).Count(), 1000, 100_000);

    [Fact]
    public void Of_two_with_the_same_score_the_first_to_have_it_is_in_front_also_after_a_level_that_brought_nothing()
    {
        var (joined, end) = (Join(usual, monday, seed: 1), monday.AddDays(7));
        var race = new Race(usual, 1, joined);
        var early = joined.AfterWin(race.At(end, joined, player)[0].Score, monday);
        Assert.All([early, early.AfterWin(0, end)], progress => Assert.True(race.At(end, progress, player)[0].IsUser));
    }

    [Fact]
    public void Difficulty_makes_all_of_them_faster_or_slower()
    {
        int First(int difficulty) => Enumerable.Range(0, 20).Sum(seed =>
        {
            var joined = Join(usual, monday, seed, difficulty);
            return new Race(usual, 1, joined).At(monday.AddDays(7), joined, player)[0].Score;
        });
        Assert.True(First(-4) < First(0) && First(0) < First(4));
    }

    [Fact]
    public void Of_two_with_the_same_score_the_one_is_in_front_who_had_it_first()
    {
        var joined = Join(usual, monday, seed: 3);
        var race = new Race(usual, 1, joined);
        Assert.Equal(30, race.At(monday, joined, player).Single(standing => standing.IsUser).Place);
        var now = monday.AddDays(3);
        var standings = race.At(now, joined, player);
        var rival = standings[9];
        Standing Own(DateTime since) =>
            race.At(now, joined with { Score = rival.Score, ScoredAt = since }, player).Single(standing => standing.IsUser);
        var equals = standings.Count(standing => standing.Score == rival.Score);
        var ahead = standings.Count(standing => standing.Score > rival.Score);
        Assert.Equal((ahead + 1, ahead + 1 + equals), (Own(monday).Place, Own(now).Place));
        Assert.Equal(Enumerable.Range(1, 30), standings.Select(standing => standing.Place));
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(0.51, 0)]
    [InlineData(0.5, 1)]
    [InlineData(0.3, 1)]
    [InlineData(0.2, 2)]
    [InlineData(1.1, 0)]
    public void Who_joins_late_meets_those_who_run_faster(double left, int group)
    {
        var config = Week(new[] { 1, 0.5f, 0.25f }.Select(rate => new GroupBotForConfig { ActiveRate = rate, BotConfigs = [Bot(1, 1)] }).ToArray());
        Assert.Same(config.GroupsBot![group], config.GroupFor(left, 168));
    }

    [Theory]
    [InlineData(new[] { 0.2f, 0.4f, 0.4f }, 6, 12, 11)]
    [InlineData(new[] { 0.1f, 0.1f, 0.1f }, 3, 3, 23)]
    [InlineData(new[] { 1f, 1f, 1f }, 29, 0, 0)]
    public void Every_opponent_is_of_some_kind(float[] shares, params int[] counts)
    {
        var kinds = new GroupBotForConfig { BotConfigs = [.. shares.Select(share => Bot(1, share))] }.Share(29).ToList();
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
    public void A_curve_tells_when_a_share_is_played(double share, double moment, float[] curve) =>
        Assert.Equal(moment, Bot(1, 1, curve).MomentOf(share), 0.01);

    [Theory]
    [InlineData(1, "First Place!")]
    [InlineData(4, "4th Place")]
    [InlineData(11, "11th Place")]
    [InlineData(13, "13th Place")]
    [InlineData(21, "21st Place")]
    [InlineData(22, "22nd Place")]
    [InlineData(30, "30th Place")]
    public void A_place_has_a_name(int place, string title) => Assert.Equal(title, PlaceNames.Title(place));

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
    public void The_next_race_follows_the_last_place(int level, int place, int runners, int score, int next, int leastScore = 0,
        float? farBehind = null) =>
        Assert.Equal(next, (usual.DDASetting! with { LeastScore = leastScore, FarBehind = farBehind }).Next(level, place, runners, score));
}
