using Trillium.App;
using Trillium.Board;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class BoosterSelectionTests : IDisposable
{
    readonly FreshGame fresh = new();
    int games;

    public BoosterSelectionTests()
    {
        GameData.SetLevel(24);
        StateManager.I.Begin("Home", enters: true);
        fresh.Hand.Wait(0.1f);
    }

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void A_game_begins_with_what_is_switched_on_and_spends_it_once()
    {
        foreach (var booster in TimedBooster.All) booster.Stock.Set(2);
        Ask();
        Tap(TimedBooster.Thunder);
        Play();
        Assert.Equal((1, 2), (games, TimedBooster.Thunder.Stock.Count));

        Assert.True(BoosterSelection.I.Use(TimedBooster.Thunder));
        Assert.False(BoosterSelection.I.Use(TimedBooster.Thunder));
        Assert.False(BoosterSelection.I.Use(TimedBooster.ExtraTime));
        Assert.Equal((1, 2), (TimedBooster.Thunder.Stock.Count, TimedBooster.ExtraTime.Stock.Count));

        // The choice is remembered until there is none left.
        Ask();
        Play();
        Assert.True(BoosterSelection.I.Use(TimedBooster.Thunder));
        Assert.False(TimedBooster.Thunder.IsActive);
    }

    [Fact]
    public void While_it_is_unlimited_none_is_spent()
    {
        TimedBooster.ExtraTime.Stock.Set(1);
        TimedBooster.ExtraTime.Reward.Grant(10, "test");
        Ask();
        Play();
        Assert.Equal((true, 1), (BoosterSelection.I.Use(TimedBooster.ExtraTime), TimedBooster.ExtraTime.Stock.Count));
    }

    [Fact]
    public void Who_has_none_is_led_to_the_shop_and_finds_the_choice_again()
    {
        Ask();
        Tap(TimedBooster.Thunder);
        var price = StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == "190");
        var place = price.CanvasArea.Center;
        // Pressing on neither buys more nor begins the game.
        for (var i = 0; i < 20; i++)
        {
            fresh.Hand.Tap(place);
            fresh.Hand.Wait(0.2f);
        }
        Assert.Equal((3, 0, "StateBoosterSelection"), (TimedBooster.Thunder.Stock.Count, games, StateManager.I.ShowingPopups[^1].Name));
        Tap(TimedBooster.Thunder);
        Assert.True(TimedBooster.Thunder.IsActive);
    }

    [Theory]
    [InlineData(13, false, false)]
    [InlineData(14, true, false)]
    [InlineData(19, true, true)]
    public void Locked_ones_cannot_be_taken_along(int level, bool hasThunder, bool hasTime)
    {
        GameData.SetLevel(level);
        foreach (var booster in TimedBooster.All)
        {
            booster.Stock.Set(1);
            booster.IsActive = true;
        }
        Assert.Equal((hasThunder, hasTime), (TimedBooster.Thunder.IsActive, TimedBooster.ExtraTime.IsActive));
        Ask();
        // Where there is nothing to choose the game begins at once.
        Assert.Equal(hasThunder || hasTime ? 0 : 1, games);
    }

    [Fact]
    public void The_first_game_explains_itself_while_its_clock_stands_still()
    {
        TableProgress.Level = 2;
        var table = Begin();
        Play();
        Assert.True(fresh.Hand.WaitUntil(() => fresh.Game.Root.Find<StateVideoTutorial>() is not null, atMost: 40));
        fresh.Hand.Wait(2);
        var left = table.Page.Clock.RemainTime;
        fresh.Hand.Wait(2);
        Assert.Equal(left, table.Page.Clock.RemainTime);
        fresh.Hand.Tap(fresh.Game.Root.Find<PushButton>("GOT IT")!);
        fresh.Hand.Wait(2);
        Assert.True(table.Page.Clock.RemainTime < left);
        Assert.True(VideoTutorial.Drag.DidShow);
    }

    PracticeTable Begin()
    {
        StateHome.I.Stay.Cancel();
        var table = fresh.Game.Lasting.Add(new PracticeTable());
        StateHome.I.Play(table);
        fresh.Hand.Wait(1);
        return table;
    }

    void Ask()
    {
        StateBoosterSelection.Ask("LEVEL 1", () => games++);
        fresh.Hand.Wait(1);
    }

    void Tap(TimedBooster booster)
    {
        var cards = fresh.Game.Root.FindAll<BoosterCard>().ToArray();
        fresh.Hand.Tap(cards[TimedBooster.All.ToList().IndexOf(booster)]);
        fresh.Hand.Wait(1);
    }

    void Play()
    {
        fresh.Hand.Tap(fresh.Game.Root.Find<StateBoosterSelection>()!.Find<PushButton>("PLAY")!);
        fresh.Hand.Wait(1);
    }
}
