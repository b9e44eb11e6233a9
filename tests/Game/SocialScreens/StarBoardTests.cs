using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests the monthly ranking by stars.</summary>
public sealed class StarBoardTests : IDisposable
{
    readonly FreshGame fresh = new();
    readonly ManualClock clock;
    readonly FailingCloud cloud;
    readonly StarBoard board;

    public StarBoardTests()
    {
        clock = fresh.Clock;
        cloud = new(new(new CloudHost(new SqliteDatabase(), new(), clock)));
        fresh.Game.Register<ICloud>(cloud);
        GameData.SetLevel(9);
        AutoLogin.Start();
        fresh.Input.Wait(3);
        UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" });
        fresh.Input.Wait(1);
        board = Rankings.I.Stars;
    }

    public void Dispose() => fresh.Dispose();

    void StartNextMonth() => clock.Advance(StarBoard.GetSeasonEnd(clock.GetUtcNow()) - clock.GetUtcNow() + TimeSpan.FromHours(1));

    /// <summary>The months of the ranking end at 8:00 UTC.</summary>
    [Theory]
    [InlineData("2025-06-30 06:00", "Jun 2025: 1d 2h left")]
    [InlineData("2025-07-01 06:00", "Jun 2025: 02:00:00 left")]
    [InlineData("2025-07-01 09:00", "Jul 2025: 30d 23h left")]
    public void Ranking_names_the_month_for_which_stars_count(string time, string caption)
    {
        clock.Advance(DateTime.Parse(time) - clock.UtcNow);
        Assert.Equal(caption, new MonthSelector().Find<Label>()!.Text);
    }

    [Fact]
    public void Stars_count_once_and_not_for_the_next_month_even_if_the_connection_fails()
    {
        board.Collect(30);
        cloud.RequestsBeforeFailure = 0;
        LoadRows();
        board.Collect(12);
        Assert.Equal(42, LoadRows()!.Single().Entry!.Value);
        Assert.Equal(42, LoadRows()!.Single().Entry!.Value);
        // Leaving the ranking before the cloud has answered does not cancel the upload of the stars.
        board.Collect(8);
        fresh.Game.Scope.Run(board.Load("", _ => { })).Cancel();
        Assert.Equal(50, LoadRows()!.Single().Entry!.Value);
        // Stars won during an upload are not lost.
        board.Collect(4);
        fresh.Game.Scope.Run(board.Push());
        board.Collect(6);
        Assert.Equal(60, LoadRows()!.Single().Entry!.Value);

        board.Collect(7);
        StartNextMonth();
        board.Collect(5);
        Assert.Equal(5, LoadRows()!.Single().Entry!.Value);
        IReadOnlyList<SeasonalHistory> seasons = [];
        LeaderboardManager.I.LoadHistory(board.Id, callback: answer => seasons = answer.Value!);
        fresh.Input.Wait(1);
        IReadOnlyList<RankingRow>? rows = null;
        fresh.Game.Scope.Run(board.Load(seasons.Single(), answer => rows = answer));
        fresh.Input.Wait(1);
        Assert.Equal((60, true), (rows!.Single().Entry!.Value, rows!.Single().IsOwn));
        Assert.Equal("Mar 2025", StarBoard.GetName(seasons.Single().StartTime));

        IReadOnlyList<RankingRow>? LoadRows()
        {
            IReadOnlyList<RankingRow>? loadedRows = null;
            clock.Advance(TimeSpan.FromSeconds(2));
            fresh.Game.Scope.Run(board.Load("", answer => loadedRows = answer));
            fresh.Input.Wait(1);
            return loadedRows;
        }
    }

    [Fact]
    public void Stars_and_level_are_ranked_after_each_win_or_on_the_next_visit_to_the_home_screen()
    {
        foreach (var (level, stars, isOffline) in new[] { (12, 5, false), (13, 10, false), (14, 15, true) })
        {
            cloud.IsOffline = isOffline;
            GameData.SetLevel(level);
            Features.I.OnLevelStart(level);
            Features.I.OnLevelEnd(new(level, LevelOutcome.Won, 5));
            fresh.Input.Wait(2);
            cloud.IsOffline = false;
            if (isOffline) Features.I.OnHomeOpened(visit: 1);
            fresh.Input.Wait(2);
            Assert.Equal((stars, level + 1), (LoadOwnValue(Leaderboards.Stars), LoadOwnValue(Leaderboards.Players)));
        }

        int? LoadOwnValue(string board)
        {
            int? value = null;
            LeaderboardManager.I.GetTopRanks(board, "all", answer => value = answer.Value!.SingleOrDefault(entry => entry.Uid == SocialAccountData.UserID)?.Value);
            fresh.Input.Wait(0.5f);
            return value;
        }
    }

    [Fact]
    public void Stars_multiplied_by_a_video_count_after_a_crash_at_any_moment()
    {
        var chest = Features.I.Get<StarChest>();
        Features.I.OnLevelStart(9);
        Features.I.OnLevelEnd(new(9, LevelOutcome.Won, 3));
        Assert.Equal((3, 3), (chest.Progress, StoredStars));
        chest.MultiplyLastGain(4);
        Assert.Equal((12, 12), (chest.Progress, StoredStars));
        Features.I.OnLevelStart(10);
        Features.I.OnLevelEnd(new(10, LevelOutcome.Lost, 3));
        Assert.Equal(12, StoredStars);
    }

    /// <summary>The stars that the cloud has not confirmed yet, including those on their way to it.</summary>
    static int StoredStars => new Stored<int>("SSVAStars", 0, StorageScope.LocalProgress).Value
        + (int.TryParse(new PendingOperation("StarsReport").Details.Split('/')[0], out var reportedStars) ? reportedStars : 0);

    [Fact]
    public void Past_month_has_no_country_ranking_and_leaves_the_other_rankings_as_they_were()
    {
        board.Collect(30);
        fresh.Game.Scope.Run(board.Push());
        fresh.Input.Wait(1);
        StartNextMonth();
        var layer = new RankingLayer();
        fresh.Game.Root.Add(new Canvas { Children = [layer] });
        layer.Open();
        fresh.Input.Wait(1);
        var (boardSelector, countrySelector) = (layer.FindAll<SegmentedControl>().First(), layer.FindAll<SegmentedControl>().Last());
        var placeholder = layer.FindAll<PlaceholderPanel>().Single();
        boardSelector.Select(2);
        fresh.Input.Wait(1);
        Assert.True(placeholder.Active && countrySelector.Active);
        layer.FindAll<RoundButton>().First(button => button.Active).Click();
        fresh.Input.Wait(1);
        Assert.False(placeholder.Active || countrySelector.Active);

        // The ranking of the players is already loaded, so it needs no connection.
        cloud.IsOffline = true;
        boardSelector.Select(0);
        fresh.Input.Wait(1);
        Assert.Equal((false, true), (placeholder.Active, countrySelector.Active));
    }

    [Fact]
    public void Open_ranking_follows_the_turn_of_the_month()
    {
        board.Collect(30);
        var layer = new RankingLayer();
        fresh.Game.Root.Add(new Canvas { Children = [layer] });
        layer.Open();
        layer.FindAll<SegmentedControl>().First().Select(2);
        fresh.Input.Wait(1);
        var placeholder = layer.FindAll<PlaceholderPanel>().Single();
        Assert.False(placeholder.Active);
        StartNextMonth();
        fresh.Input.Wait(1);
        clock.Advance(TimeSpan.FromMinutes(6));
        fresh.Input.Wait(1);
        Assert.True(placeholder.Active);
        layer.FindAll<RoundButton>().First(button => button.Active).Click();
        fresh.Input.Wait(1);
        Assert.False(placeholder.Active);
    }

    [Fact]
    public void Player_stays_ranked_by_level_although_the_window_is_open_for_months_without_a_win()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(1);
        Assert.Equal(0, LoadRank());
        clock.Advance(TimeSpan.FromDays(40));
        fresh.Input.Wait(3);
        // The cloud deletes what has expired only once its clock has run on, and while it answers requests.
        for (var day = 0; day < 3; day++)
        {
            clock.Advance(TimeSpan.FromDays(1));
            Assert.Equal(0, LoadRank());
        }

        int? LoadRank()
        {
            int? rank = null;
            LeaderboardManager.I.GetRank(Leaderboards.Players, callback: answer => rank = answer.Value);
            fresh.Input.Wait(1);
            return rank;
        }
    }

    [Theory]
    // Players with equally many stars can be loaded in another order than that of their ranks.
    [InlineData(2, new[] { 1, 0, 2 }, new[] { 0, 1, 2 })]
    // The winner has deleted their account.
    [InlineData(3, new[] { 1, 2, 3 }, new[] { 1, 2, 3 })]
    // Simulated players below the best three were not kept.
    [InlineData(3, new[] { 0, 2, 3, 5, 6 }, new[] { 0, 2, 3 })]
    public void Top_of_a_past_month_ends_at_the_first_gap_below_the_best_players(int bestCount, int[] ranks, int[] shownRanks)
    {
        var entries = ranks.Select(rank => new LeaderboardRank($"{rank}", "Ada", 100) { CurrentRank = rank });
        Assert.Equal(shownRanks, StarBoard.TakeTop(entries, bestCount).Select(entry => entry.CurrentRank!.Value));
    }
}
