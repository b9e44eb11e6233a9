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
    int startedGameCount;

    public BoosterSelectionTests()
    {
        GameData.SetLevel(24);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(0.1f);
    }

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void Game_starts_with_the_selected_boosters_and_uses_up_one_of_each()
    {
        foreach (var booster in TimedBooster.All) booster.Stock.Set(2);
        OpenSelection();
        Tap(TimedBooster.Thunder);
        TapPlay();
        Assert.Equal((1, 2), (startedGameCount, TimedBooster.Thunder.Stock.Count));

        Assert.True(BoosterSelection.I.TryUse(TimedBooster.Thunder));
        Assert.False(BoosterSelection.I.TryUse(TimedBooster.Thunder));
        Assert.False(BoosterSelection.I.TryUse(TimedBooster.ExtraTime));
        BoosterSelection.I.TakeUsed();
        Assert.Equal((1, 2), (TimedBooster.Thunder.Stock.Count, TimedBooster.ExtraTime.Stock.Count));

        // The selection is remembered, but it has no effect once no booster of this kind is left.
        OpenSelection();
        TapPlay();
        Assert.True(BoosterSelection.I.TryUse(TimedBooster.Thunder));
        BoosterSelection.I.TakeUsed();
        Assert.False(TimedBooster.Thunder.IsActive);
    }

    [Fact]
    public void Booster_is_not_used_up_while_it_is_unlimited()
    {
        TimedBooster.ExtraTime.Stock.Set(1);
        TimedBooster.ExtraTime.Reward.Grant(10, "test");
        OpenSelection();
        TapPlay();
        Assert.True(BoosterSelection.I.TryUse(TimedBooster.ExtraTime));
        BoosterSelection.I.TakeUsed();
        Assert.Equal(1, TimedBooster.ExtraTime.Stock.Count);
    }

    [Fact]
    public void Booster_of_a_game_that_was_left_before_the_first_move_is_not_used_up_by_the_next_game()
    {
        TimedBooster.Thunder.Stock.Set(1);
        foreach (var isSelected in new[] { true, false })
        {
            OpenSelection();
            Tap(TimedBooster.Thunder);
            TapPlay();
            Assert.Equal(isSelected, BoosterSelection.I.TryUse(TimedBooster.Thunder));
        }
        BoosterSelection.I.TakeUsed();
        Assert.Equal(1, TimedBooster.Thunder.Stock.Count);
    }

    [Fact]
    public void Missing_booster_opens_its_shop_and_then_the_selection_again()
    {
        OpenSelection();
        Tap(TimedBooster.Thunder);
        var buyButton = StateManager.I.ShowingPopups[^1].FindAll<PushButton>().First(button => button.Text == "190");
        var position = buyButton.CanvasArea.Center;
        // The first tap buys the boosters. Further taps in the same place must neither buy more nor start the game.
        for (var i = 0; i < 20; i++)
        {
            fresh.Input.Tap(position);
            fresh.Input.Wait(0.2f);
        }
        Assert.Equal((3, 0, "StateBoosterSelection"), (TimedBooster.Thunder.Stock.Count, startedGameCount, StateManager.I.ShowingPopups[^1].Name));
        Tap(TimedBooster.Thunder);
        Assert.True(TimedBooster.Thunder.IsActive);
    }

    [Theory]
    [InlineData(13, false, false)]
    [InlineData(14, true, false)]
    [InlineData(19, true, true)]
    public void Locked_boosters_cannot_be_selected(int level, bool hasThunder, bool hasExtraTime)
    {
        GameData.SetLevel(level);
        foreach (var booster in TimedBooster.All)
        {
            booster.Stock.Set(1);
            booster.IsActive = true;
        }
        Assert.Equal((hasThunder, hasExtraTime), (TimedBooster.Thunder.IsActive, TimedBooster.ExtraTime.IsActive));
        OpenSelection();
        // The game starts at once if there is nothing to choose.
        Assert.Equal(hasThunder || hasExtraTime ? 0 : 1, startedGameCount);
    }

    [Fact]
    public void Clock_stops_during_the_tutorial()
    {
        TableProgress.Level = 2;
        var table = PreparePracticeTable();
        TapPlay();
        Assert.True(fresh.Input.WaitUntil(() => fresh.Game.Root.Find<StateVideoTutorial>() is not null, timeoutSeconds: 40));
        fresh.Input.Wait(2);
        var remaining = table.Page.Clock.RemainTime;
        fresh.Input.Wait(2);
        Assert.Equal(remaining, table.Page.Clock.RemainTime);
        fresh.Input.Tap(fresh.Game.Root.Find<PushButton>("GOT IT")!);
        // If the player opens another popup at once, the clock must run again after that popup is closed.
        BoosterType.Shuffle.Stock.Set(0);
        fresh.Input.Wait(0.3f);
        fresh.Input.Tap(table.Page.Boosters.GetPanel(BoosterType.Shuffle));
        fresh.Input.Wait(2);
        Assert.Equal((true, remaining), (StateManager.I.IsShowingPopUp(BoosterType.Shuffle.ShopPopUp), table.Page.Clock.RemainTime));
        StateManager.I.ExitPopUp();
        fresh.Input.Wait(2);
        Assert.True(table.Page.Clock.RemainTime < remaining);
        Assert.True(TableLesson.TakeTriple.WasShown);
    }

    PracticeTable PreparePracticeTable()
    {
        StateHome.I.VisitScope.Cancel();
        var table = fresh.Game.Persistent.Add(new PracticeTable());
        StateHome.I.Play(table);
        fresh.Input.Wait(1);
        return table;
    }

    void OpenSelection()
    {
        StateBoosterSelection.ShowOrStartGame("LEVEL 1", () => startedGameCount++);
        fresh.Input.Wait(1);
    }

    void Tap(TimedBooster booster)
    {
        var cards = fresh.Game.Root.FindAll<BoosterCard>().ToArray();
        fresh.Input.Tap(cards[TimedBooster.All.ToList().IndexOf(booster)]);
        fresh.Input.Wait(1);
    }

    void TapPlay()
    {
        fresh.Input.Tap(fresh.Game.Root.Find<StateBoosterSelection>()!.Find<PushButton>("PLAY")!);
        fresh.Input.Wait(1);
    }
}
