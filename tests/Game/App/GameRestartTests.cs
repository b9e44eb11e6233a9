using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class GameRestartTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly Game game = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData(false, "Level 2", 1000)]
    [InlineData(true, "Level 1,234", 42)]
    public void Home_screen_shows_the_new_progress_after_a_wipe_or_a_change_of_account(bool isOtherAccount, string buttonText, int coins)
    {
        Program.RegisterAll(game, new StartOptions { DataFolder = folder.Path });
        game.Register(new GameRestart(BuildNextGame));
        GameData.SetLevel(40);
        Stock.Coins.Set(7777);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        new InputSimulator(game).Wait(1);
        if (isOtherAccount) GameData.ReplaceProgress(new Dictionary<string, string> { ["level"] = "1233", ["diamond"] = "42" });
        else GameData.DeleteDeviceData();
        // The old game still runs during the transition. What it changes must not reach the new progress.
        Stock.Coins.Change(5, "test");

        Assert.True(new InputSimulator(game).WaitUntil(() => game.Successor is not null, 3));
        var next = game.Successor!;
        Assert.Equal((next, coins), (Game.Current, Stock.Coins.Count));
        Assert.True(new InputSimulator(next).WaitUntil(() => next.Find<RestartTransition>() is null, 10));
        Assert.Contains(next.Root.FindAll<PushButton>(), button => button.IsActive && button.Text == buttonText);
        Assert.False(StateManager.I.IsInputBlocked);
        Assert.True(Storage.I.Save());
    }

    [Fact]
    public void Bank_of_the_mission_pass_still_pays_coins_after_a_restart()
    {
        Program.RegisterAll(game, new StartOptions { DataFolder = folder.Path });
        game.Register(new GameRestart(BuildNextGame));
        GameData.SetLevel(40);
        var coins = OpenPass(game).State.Plan.Bank.Coins;
        GameRestart.Start();
        Assert.True(new InputSimulator(game).WaitUntil(() => game.Successor is not null, 3));
        Assert.Equal((true, coins), (coins > 0, OpenPass(game.Successor!).State.Plan.Bank.Coins));

        static MissionPassGameEvent OpenPass(Game game)
        {
            FirebaseRemoteConfigMgr.Fetch();
            new InputSimulator(game).Wait(1.1f);
            var pass = Features.I.Get<MissionPassGameEvent>();
            pass.RecordOpening();
            return pass;
        }
    }

    Game BuildNextGame()
    {
        var storage = game.Get<Storage>();
        var next = new Game();
        storage.AttachToCurrentGame();
        Program.RegisterAll(next, new StartOptions { DataFolder = folder.Path });
        next.Persistent.Add(new RestartTransition(new EmptyScene()));
        return next;
    }

    sealed class EmptyScene() : Engine.Scene("Main")
    {
        protected internal override Node Build() => new();
    }
}
