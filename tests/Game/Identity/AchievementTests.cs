using Trillium.App;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class AchievementTests
{
    readonly Game game = new();
    readonly Service service = new();

    /// <summary>Lets nobody in until it is told to.</summary>
    sealed class Service : IGamesService
    {
        public List<string> Reports { get; } = [];
        public bool IsOpen;
        public bool IsSignedIn { get; private set; }
        public void SignIn(Action<bool> signedIn) => signedIn(IsSignedIn = IsOpen);
        public void ReportScore(string board, long score, Action<bool> reported) => Reports.Add($"score {score}");
        public void ReportProgress(string achievement, double percent, Action<bool> reported) => Reports.Add(achievement);
        public void Increment(string achievement, int steps, Action<bool> reported) { }
        public void ShowBoards() { }
        public void ShowAchievements() { }
    }

    void Play(PlayServicesController controller, string results)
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
    public void Only_levels_that_were_given_up_break_a_streak(string results, string expected)
    {
        service.IsOpen = true;
        game.Register<IGamesService>(service);
        game.Lasting.Add(new StateManager());
        Play(new(), results);
        Assert.Equal(expected, string.Join(", ", service.Reports.Where(report => report.StartsWith("streak")).Distinct()));
    }

    [Fact]
    public void A_stored_count_above_its_goal_holds_up_no_other_award()
    {
        new Stored<int>("Achievement_wins-10", 0, Fate.Account).Value = 12;
        game.Register<IGamesService>(new LocalGamesService());
        game.Lasting.Add(new StateManager());
        Play(new(), "w");
        new Hand(game).Wait(1);
        Assert.Equal(1, Achievement.Find("wins-50")!.Progress);
    }

    [Fact]
    public void A_service_that_lets_nobody_in_hears_of_the_streak_later()
    {
        game.Register<IGamesService>(service);
        game.Lasting.Add(new StateManager());
        var controller = new PlayServicesController();
        Play(controller, "wwwww");
        service.Reports.Clear();
        service.IsOpen = true;
        GameData.SetLevel(6);
        Play(controller, "w");
        Assert.Equal(["score 7", "streak-5"], service.Reports);
    }

    [Fact]
    public void Here_each_win_counts_and_what_was_reached_stays()
    {
        var local = new LocalGamesService();
        game.Register<IGamesService>(local);
        game.Lasting.Add(new StateManager());
        Play(new(), "wwwwwwwlwwww");
        Assert.Equal((true, 11, true, false), (Achievement.Wins[0].IsReached, Achievement.Wins[1].Progress,
            Achievement.Streaks[0].IsReached, Achievement.Streaks[1].IsReached));
        Assert.Equal(4, PlayServicesController.WinStreak);
    }
}
