using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests the weekly challenge, in which players find ladybirds that are hidden on the tiles of levels.</summary>
public sealed class LadybirdWeekTests : IDisposable
{
    readonly FreshGame fresh = new();

    public LadybirdWeekTests()
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["GameEvent"] = """{ "events": [ { "key": "week", "type": "collectobject" } ] }""",
            ["week"] = """
                { "enable": true, "startDate": "2024-05-06", "loop": { "type": "day", "value": 7, "delay": 0 }, "objects": [1],
                  "checkpoints": [ { "mission": 2, "reward": 10, "type": "C" }, { "mission": 90, "reward": 20, "type": "C" } ] }
                """,
        });
        GameData.SetLevel(24);
        TutorialController.IsTileGuestLessonCompleted.Value = true;
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait(1.1f);
    }

    public void Dispose() => fresh.Dispose();

    void FindThreeLadybirds()
    {
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        var level = GameController.I.Level!;
        // Take the tiles even if others cover them, because the positions of the ladybirds are random.
        level.SubmitElements([.. level.Board.Tiles.Where(tile => tile.IsWCTile).Take(3)]);
        fresh.Input.Wait(2);
        Assert.Equal(3, GameController.I.Page.Guests.FoundCount);
    }

    [Fact]
    public void Ladybirds_of_a_restarted_level_can_be_found_again_and_count_once()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        FindThreeLadybirds();
        Gameplay.I.RestartGame("", "");
        fresh.Input.Wait(1);
        FindThreeLadybirds();
        Gameplay.I.OnWinLevel();
        fresh.Input.Wait(3);
        Assert.Equal(3, Features.I.Get<WeeklyChallengeGameEvent>().Progress.Collected);
    }

    /// <summary>The shop that opens over a level also has the offer for ladybirds.</summary>
    [Fact]
    public void Ladybirds_count_twice_in_the_level_in_which_the_player_took_the_offer()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(60, "test");
        FindThreeLadybirds();
        Gameplay.I.OnWinLevel();
        fresh.Input.Wait(3);
        Assert.Equal(6, Features.I.Get<WeeklyChallengeGameEvent>().Progress.Collected);
    }

    [Fact]
    public void Home_button_counts_found_ladybirds_before_the_reward_is_shown()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0);
        FindThreeLadybirds();
        Gameplay.I.OnWinLevel();
        fresh.Input.Wait(3);
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(1);
        StateManager.I.LoadState("Home");
        fresh.Input.Wait(1);
        var button = StateHome.I.FindAll<SideButton>().First(button => button.Name == "Weekly Challenge");
        Assert.Contains("0/2", button.FindAll<Label>().Select(label => label.Text));
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.IsShowingPopUp("ClaimAllReward"), 20));
        Assert.Contains("1/90", button.FindAll<Label>().Select(label => label.Text));
        Assert.Equal([10], PendingRewards.Packs.Select(pack => pack.Rewards.Single().Amount));
    }
}
