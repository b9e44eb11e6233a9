using Trillium.App;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class AchievementTests
{
    readonly Game game = new();
    readonly FakeGamesService service = new();

    /// <summary>Records scores and completed streaks. Rejects the sign-in until <see cref="AcceptsSignIn"/> is set.</summary>
    sealed class FakeGamesService : IGamesService
    {
        public List<string> Reports { get; } = [];
        public bool AcceptsSignIn;
        public bool IsSignedIn { get; private set; }
        public void SignIn(Action<bool> onSignedIn) => onSignedIn(IsSignedIn = AcceptsSignIn);
        public void ReportScore(string board, long score, Action<bool> onReported) => Reports.Add($"score {score}");
        public void ReportProgress(string achievement, double percent, Action<bool> onReported) => Reports.Add(achievement);
        public void Increment(string achievement, int steps, Action<bool> onReported) { }
        public void ShowLeaderboards() { }
        public void ShowAchievements() { }
    }

    /// <summary>Ends one level for each letter: w for won, l for lost, and any other letter for left.</summary>
    void EndLevels(PlayServicesController controller, string results)
    {
        foreach (var result in results)
            controller.OnLevelEnd(new(1, result switch { 'w' => LevelOutcome.Won, 'l' => LevelOutcome.Lost, _ => LevelOutcome.Left }, 0));
    }

    [Theory]
    [InlineData("wwww", "")]
    [InlineData("wwwww", "streak-5")]
    [InlineData("wwwlwwww", "")]
    [InlineData("wwwhww", "streak-5")]
    [InlineData("wwwwwwwwwwwwwww", "streak-5, streak-15")]
    public void Lost_level_ends_a_win_streak_but_leaving_one_does_not(string results, string expected)
    {
        service.AcceptsSignIn = true;
        game.Register<IGamesService>(service);
        game.Persistent.Add(new StateManager());
        EndLevels(new(), results);
        Assert.Equal(expected, string.Join(", ", service.Reports.Where(report => report.StartsWith("streak")).Distinct()));
    }

    [Theory]
    [InlineData(4, null)]
    [InlineData(18, "your 18 wins in a row")]
    [InlineData(100, null)]
    public void Streak_is_at_stake_while_it_leads_to_an_achievement(int wins, string? expected)
    {
        game.Register<IGamesService>(new LocalGamesService());
        game.Persistent.Add(new StateManager());
        EndLevels(new(), new('w', wins));
        new InputSimulator(game).Wait(1);
        Assert.Equal(expected, PlayServicesController.StreakAtStake);
    }

    [Fact]
    public void Stored_count_above_its_goal_does_not_block_other_achievements()
    {
        new Stored<int>("Achievement_wins-10", 0, StorageScope.Account).Value = 12;
        game.Register<IGamesService>(new LocalGamesService());
        game.Persistent.Add(new StateManager());
        EndLevels(new(), "w");
        new InputSimulator(game).Wait(1);
        Assert.Equal(1, Achievement.Find("wins-50")!.Progress);
    }

    [Fact]
    public void Streak_reached_while_signed_out_is_reported_after_the_next_win()
    {
        game.Register<IGamesService>(service);
        game.Persistent.Add(new StateManager());
        var controller = new PlayServicesController();
        EndLevels(controller, "wwwww");
        service.Reports.Clear();
        service.AcceptsSignIn = true;
        GameData.SetLevel(6);
        EndLevels(controller, "w");
        Assert.Equal(["score 7", "streak-5"], service.Reports);
    }

    [Fact]
    public void Achievements_count_each_win_and_stay_reached_after_a_lost_level()
    {
        var localService = new LocalGamesService();
        game.Register<IGamesService>(localService);
        game.Persistent.Add(new StateManager());
        EndLevels(new(), "wwwwwwwlwwww");
        Assert.Equal((true, 11, true, false), (Achievement.ForWins[0].IsReached, Achievement.ForWins[1].Progress,
            Achievement.ForStreaks[0].IsReached, Achievement.ForStreaks[1].IsReached));
        Assert.Equal(4, PlayServicesController.WinStreak);
    }

    [Fact]
    public void Awards_separate_the_thousands_of_a_long_win_streak()
    {
        game.Register<IGamesService>(new LocalGamesService());
        game.Persistent.Add(new StateManager());
        EndLevels(new(), new('w', 1000));
        Assert.Contains(new StateAchievements().FindAll<Label>(), label => label.Text.EndsWith("1,000 wins in a row"));
    }
}
