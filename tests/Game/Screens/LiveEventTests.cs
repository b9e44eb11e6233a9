using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class LiveEventTests : IDisposable
{
    readonly FreshGame fresh = new();
    readonly ManualClock clock = new() { UtcNow = new(2024, 5, 1) };
    readonly World world;

    public LiveEventTests()
    {
        world = new(clock);
        world.Register(fresh.Game);
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["GameEvent"] = """{ "events": [ { "key": "week", "type": "sample" } ] }""",
            ["week"] = """
                { "enable": true, "startDate": "2024-05-01", "loop": { "type": "day", "value": 7, "delay": 0 },
                  "levels": 1, "prize": [ { "type": "C", "amount": 300 }, { "type": "M", "amount": 2 }, { "type": "TTime", "amount": 15 } ] }
                """,
        });
        GameData.SetLevel(13);
        Features.I.Add(new SampleEvent());
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait(1.1f);
    }

    public void Dispose() => fresh.Dispose();

    void GoHome()
    {
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(1);
        if (StateManager.I.CurrentStateName != "Home") StateManager.I.LoadState("Home");
        fresh.Input.Wait(4);
    }

    void Tap(string buttonName)
    {
        var screen = (GameState?)StateManager.I.ShowingPopups.LastOrDefault() ?? StateManager.I.CurrentState!;
        fresh.Input.Tap(screen.FindAll<Control>().First(control => control is { IsActive: true } && control.Name == buttonName));
        fresh.Input.Wait(2);
    }

    [Fact]
    public void Season_can_be_joined_and_won_and_its_rewards_are_paid_when_claimed()
    {
        List<StockChange> changes = [];
        StockChanges.I.Reported += changes.Add;
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(2);
        Tap("Sample");
        Tap("JOIN");
        StateHome.I.Play();
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        Gameplay.I.OnWinLevel();
        fresh.Input.Wait(2);
        Assert.Equal(1, Features.I.Get<SampleEvent>().Progress.Levels);

        clock.Advance(TimeSpan.FromDays(7));
        changes.Clear();
        GoHome();
        Assert.True(StateManager.I.IsShowingPopUp("ClaimAllReward"));
        Assert.Empty(changes);
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(2);
        fresh.Input.Press(Key.Back);
        Assert.Equal(["Sample", "Sample", "Sample"], changes.Select(change => change.Reason));
        fresh.Input.Wait(4);
        Assert.False(StateManager.I.IsPopUpShowing || StateManager.I.IsInputBlocked);
    }

    [Theory]
    [InlineData(true, 3, "Level 5", null)]
    [InlineData(true, 13, "7 Days", "SamplePopUp")]
    [InlineData(false, 13, "No Internet", null)]
    public void Button_shows_the_required_level_and_opens_only_if_the_event_is_available(bool isReachable, int level, string text, string? popUp)
    {
        world.IsReachable = isReachable;
        GameData.SetLevel(level);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(1);
        Assert.Equal(text, StateHome.I.FindAll<SideButton>().First(button => button.Name == "Sample").Text);
        Tap("Sample");
        Assert.Equal(popUp, StateManager.I.ShowingPopups.LastOrDefault()?.Name);
    }
}
