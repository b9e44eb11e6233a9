using Trillium.App;
using Trillium.Board;
using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Players who live differently see what is due on a day at their first chance, and only once. The day is in December, so that the feast and
/// its gifts are due, too.</summary>
public sealed class FirstChanceTests : IDisposable
{
    const string DueToday = "DailyReward MissionPass StateSpecialWeek StateEventOffer";

    readonly FreshGame fresh = new(day: new(2026, 12, 20));

    public FirstChanceTests() => Prepare();

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void All_that_is_due_opens_on_the_first_visit_of_a_day_even_if_the_window_stays_open()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        Assert.Equal(DueToday, ClosePopUps());
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal("DailyReward StateSpecialWeek StateEventOffer", ClosePopUps());

        fresh.Restart();
        Prepare();
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        Assert.DoesNotContain(ClosePopUps().Split(' '), DueToday.Contains);
    }

    [Fact]
    public void Level_button_first_leads_to_what_is_due()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(0.2f);
        fresh.Input.Tap(StateHome.I.PlayButton);
        fresh.Input.Wait(0.5f);
        Assert.Equal("DailyReward", StateManager.I.ShowingPopups.Single().Name);
        Assert.Equal(DueToday, ClosePopUps());
        fresh.Input.Tap(StateHome.I.PlayButton);
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.CurrentStateName == "Game"));
    }

    [Theory]
    [InlineData("Weekly Challenge")]
    [InlineData("Level Chest")]
    [InlineData("Collection")]
    public void Other_buttons_that_start_a_level_also_lead_to_what_is_due(string place)
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(0.2f);
        if (place == "Collection") StateHome.I.Pages.Choose(TabType.Collection);
        else fresh.Input.Tap(StateHome.I.FindAll<Control>().First(control => control.Name == place));
        fresh.Input.Wait(1);
        fresh.Input.Tap(fresh.Game.Root.FindAll<PushButton>().First(button => button is { IsActive: true, Text: "PLAY" }));
        fresh.Input.Wait(0.5f);
        Assert.Equal("DailyReward", StateManager.I.ShowingPopups.Single().Name);
        Assert.Equal(DueToday, ClosePopUps());
        Assert.True(StateHome.I.Pages.IsAtHome);
    }

    [Fact]
    public void Player_in_a_level_at_midnight_is_led_home_once_after_the_win()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        ClosePopUps();
        Assert.Equal(("NEXT", ""), Win());
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(("HOME", "Your daily reward awaits you at home!"), Win());
        StateManager.I.ShowingPopups.Single().OnKeyBack();
        Assert.Equal("DailyReward StateSpecialWeek StateEventOffer", ClosePopUps());
        Assert.Equal(("NEXT", ""), Win());
    }

    /// <summary>Who wins one level in each lunch break would otherwise miss every second reward.</summary>
    [Fact]
    public void Summary_left_open_overnight_leads_home_even_if_next_is_pressed_at_once()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        ClosePopUps();
        Assert.Equal(("NEXT", ""), Win());
        var summary = StateManager.I.ShowingPopups.Single();
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        fresh.Input.Tap(summary.Find<PushButton>("NEXT")!);
        fresh.Input.Wait(1);
        Assert.Equal("Your daily reward awaits you at home!", FindHint(summary));
        fresh.Input.Tap(summary.Find<PushButton>("HOME")!);
        Assert.StartsWith("DailyReward", ClosePopUps());
    }

    [Fact]
    public void Player_who_never_wins_the_level_learns_of_the_daily_reward()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        ClosePopUps();
        StateManager.I.LoadState("Game");
        fresh.Input.Wait(1);
        Assert.Equal("", FindHint(StateManager.I.LoadPopup(StateFail.Id)!));
        StateManager.I.ExitPopUpAll();
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal("Your daily reward awaits you at home!", FindHint(StateManager.I.LoadPopup(StateFail.Id)!));
    }

    /// <summary>Who plays for a few minutes a day neither wins nor loses a level each day.</summary>
    [Fact]
    public void Player_in_the_middle_of_a_level_first_sees_what_is_due_today_and_then_continues_it()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        ClosePopUps();
        fresh.Input.Tap(StateHome.I.PlayButton);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        GameController.I.Level!.Tap(GameController.I.Level.FreeTiles.First());
        fresh.Input.Wait(1);
        var tileCount = GameController.I.Level.Board.Tiles.Count;

        fresh.Restart();
        Prepare();
        Assert.True(GameData.StartsInLevel);
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        Assert.False(GameData.StartsInLevel);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        Assert.Equal("DailyReward StateSpecialWeek StateEventOffer", ClosePopUps());
        fresh.Input.Tap(StateHome.I.PlayButton);
        Assert.True(fresh.Input.WaitUntil(() => GameController.I.Level is { IsBusy: false }));
        Assert.Equal(tileCount, GameController.I.Level!.Board.Tiles.Count);
    }

    [Fact]
    public void Popup_left_open_overnight_is_followed_by_what_is_due_today()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.IsShowingPopUp("DailyReward")));
        StateManager.I.ExitPopUpAll();
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.IsShowingPopUp("MissionPass")));
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal("MissionPass DailyReward StateSpecialWeek StateEventOffer", ClosePopUps());
    }

    [Fact]
    public void Calendar_left_open_overnight_cannot_be_closed_before_the_new_reward_is_claimed()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.IsShowingPopUp("DailyReward")));
        fresh.Input.Wait(2);
        fresh.Input.Tap(StateManager.I.ShowingPopups.Single().Find<PushButton>("Claim")!);
        fresh.Input.Wait(5);
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(1);
        Assert.True(StateManager.I.IsShowingPopUp("DailyReward"));
    }

    [Fact]
    public void Daily_reward_opens_again_if_the_game_was_closed_before_the_claim()
    {
        for (var start = 0; start < 2; start++)
        {
            StateManager.I.ShowFirst("Home", callsOnEnter: true);
            Assert.True(fresh.Input.WaitUntil(() => StateManager.I.IsShowingPopUp("DailyReward"), timeoutSeconds: 4));
            fresh.Restart();
            Prepare();
        }
    }

    /// <summary>The claim made with the wrong clock counts for the first day after the correction. A reward missed on the second day would end the
    /// streak.</summary>
    [Fact]
    public void Daily_reward_opens_again_on_the_second_day_after_the_clock_was_ahead()
    {
        var error = TimeSpan.FromDays(365);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        ClosePopUps();
        fresh.Clock.UtcNow += error;
        ClaimStreak.TryClaim(Claim.Normal, TimeServerManager.I.UtcNow);
        DailyRewardFeature.OnSeen();
        fresh.Clock.UtcNow -= error;
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        Assert.DoesNotContain("DailyReward", ClosePopUps());
        fresh.Clock.Advance(TimeSpan.FromDays(1));
        Assert.StartsWith("DailyReward", ClosePopUps());
    }

    [Fact]
    public void Daily_reward_opens_as_soon_as_a_slow_time_server_answers()
    {
        fresh.Game.Register(new TimeServerManager(fresh.Network));
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(5);
        ClosePopUps();
        fresh.Network.SendTime(fresh.Clock.GetUtcNow());
        Assert.StartsWith("DailyReward", ClosePopUps());
    }

    void Prepare()
    {
        GameData.SetLevel(30);
        GameData.EnterSession();
        GameData.EnterSession();
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait(1.2f);
        while (HomePopupSequence.I.AnnounceNext()) { }
        HomePopupSequence.I.HasAnnouncement = false;
    }

    /// <summary>Closes each popup that opens. Returns their names.</summary>
    string ClosePopUps()
    {
        List<string> names = [];
        while (fresh.Input.WaitUntil(() => StateManager.I.IsPopUpShowing, timeoutSeconds: 4))
        {
            names.Add(StateManager.I.ShowingPopups[^1].Name);
            StateManager.I.ExitPopUpAll();
            fresh.Input.Wait(0.2f);
        }
        return string.Join(' ', names);
    }

    /// <summary>Returns the texts of the button and of the hint that follow a won level.</summary>
    (string Button, string Hint) Win()
    {
        StateManager.I.LoadState("Game");
        fresh.Input.Wait(1);
        var popUp = StateManager.I.LoadPopup(StateClear.Id)!;
        fresh.Input.Wait(2);
        return (popUp.FindAll<PushButton>().Single(button => button.IsActive).Text, FindHint(popUp));
    }

    static string FindHint(PopUp popUp) =>
        popUp.FindAll<Label>().FirstOrDefault(label => label.IsActive && label.Text.EndsWith("at home!", StringComparison.Ordinal))?.Text ?? "";
}
