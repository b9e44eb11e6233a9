using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Plays levels on the 3D table, as a game mode of the whole game.</summary>
public sealed class TablePlayTests : IDisposable
{
    readonly FreshGame fresh = new();
    readonly FixedTable table = new(new() { Triples = 1, Seconds = 75 });
    string events = "";

    public TablePlayTests()
    {
        Gameplay.I.Add(table);
        Gameplay.I.Won += _ => events += "won ";
        Gameplay.I.Lost += () => events += "lost ";
    }

    public void Dispose() => fresh.Dispose();

    void StartGame()
    {
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0, table);
        Assert.True(fresh.Input.WaitUntil(() => !table.IsBusy));
    }

    [Fact]
    public void Win_earns_stars_for_the_remaining_time_and_does_not_change_the_level_number()
    {
        var level = GameData.GetCurrentLevel();
        StartGame();
        Win();
        Assert.Equal(("won ", 3, level), (events, table.StarCount, GameData.GetCurrentLevel()));
    }

    /// <summary>Players can close the window while the last pieces are still moving.</summary>
    [Fact]
    public void Win_is_saved_with_the_last_tap()
    {
        var isSaved = false;
        Gameplay.I.LevelCompleted += _ => isSaved = true;
        StartGame();
        while (table.Level!.Pieces.Count > 0)
        {
            Assert.False(isSaved);
            Assert.True(table.Level.Tap(table.Level.Pieces.First(piece => !piece.IsCovered)));
        }
        Assert.Equal((true, 3, ""), (isSaved, table.StarCount, events));
        fresh.Input.Wait(3);
        Assert.Equal(("won ", 3), (events, table.StarCount));
    }

    [Fact]
    public void Game_can_be_continued_for_a_minute_after_the_time_is_up()
    {
        List<string> trackedEvents = [];
        fresh.Game.Register<IAnalytics>(new RecordingAnalytics(trackedEvents));
        StartGame();
        table.Page.Clock.Step(74.5f);
        fresh.Input.Wait(1);
        Assert.Equal("lost ", events);
        Assert.Contains(trackedEvents, trackedEvent => trackedEvent.EndsWith("reason=out_of_time"));
        Assert.DoesNotContain(trackedEvents, trackedEvent => trackedEvent.StartsWith("OutOfBox"));
        StateManager.I.ExitPopUpAll();
        Gameplay.I.OnRevive();
        fresh.Input.Wait(2);
        Assert.True(table.Level!.IsUndecided);
        Assert.InRange(table.Page.Clock.RemainTime, 57, 60);
    }

    [Fact]
    public void Clock_stops_behind_popups_and_in_pauses()
    {
        StartGame();
        Gameplay.I.ShowPausePanel();
        fresh.Input.Wait(1);
        var remaining = table.Page.Clock.RemainTime;
        fresh.Input.Wait(3);
        Assert.Equal(remaining, table.Page.Clock.RemainTime);
        table.Pause();
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(3);
        Assert.Equal(remaining, table.Page.Clock.RemainTime);
        table.UnPause();
        fresh.Input.Wait(3);
        Assert.InRange(table.Page.Clock.RemainTime, remaining - 3.5f, remaining - 2.5f);
    }

    [Theory]
    [InlineData("closed", true)]
    [InlineData("lost", false)]
    [InlineData("won", false)]
    [InlineData("begun anew", false)]
    [InlineData("left", false)]
    public void Price_to_continue_is_refunded_only_if_the_game_was_closed_before_its_end(string outcome, bool isRefunded)
    {
        Stock.Coins.Set(5000);
        StartGame();
        Lose();
        Assert.True(SecondChance.TryPay());
        var remainingCoins = Stock.Coins.Count;
        Assert.True(remainingCoins < 5000);
        StateManager.I.ExitPopUpAll();
        Gameplay.I.OnRevive();
        fresh.Input.Wait(1.5f);
        if (outcome == "lost") Lose();
        else if (outcome == "won") Win();
        else if (outcome == "begun anew") Gameplay.I.RestartGame("test", "test");
        else if (outcome == "left") Gameplay.I.OnBackToHome();
        fresh.Input.Wait(4);
        for (var restart = 0; restart < 2; restart++)
        {
            ObjectModule.Register(fresh.Game, _ => { });
            fresh.Input.Wait(0.1f);
        }
        Assert.Equal(isRefunded ? 5000 : remainingCoins, Stock.Coins.Count);
    }

    [Fact]
    public void Next_attempt_begins_with_the_lowest_price_to_continue()
    {
        Stock.Coins.Set(5000);
        StartGame();
        var price = SecondChance.PriceContinue;
        Lose();
        Assert.True(SecondChance.TryPay());
        Assert.True(SecondChance.PriceContinue > price);
        Gameplay.I.RestartGame("test", "test");
        fresh.Input.Wait(4);
        Assert.Equal(price, SecondChance.PriceContinue);
    }

    void Win()
    {
        while (table.Level!.Pieces.Count > 0)
        {
            Assert.True(table.Level.Tap(table.Level.Pieces.First(piece => !piece.IsCovered)));
            fresh.Input.Wait(1.5f);
        }
    }

    void Lose()
    {
        table.Page.Clock.Step(100);
        fresh.Input.Wait(1);
    }

    [Fact]
    public void Booster_without_an_effect_is_not_used_up()
    {
        GameData.SetLevel(30);
        StartGame();
        foreach (var (booster, expectedCount) in new[] { (BoosterType.TileReturn, 3), (BoosterType.Shuffle, 2), (BoosterType.ExtraBox, 2) })
        {
            for (var i = 0; i < 2; i++)
            {
                fresh.Input.Tap(table.Page.Boosters.GetPanel(booster));
                fresh.Input.Wait(2);
            }
            Assert.Equal(expectedCount, booster.Stock.Count);
        }
    }

    [Fact]
    public void Clock_button_uses_its_own_icon_and_shows_that_it_spends_shuffles()
    {
        GameData.SetLevel(30);
        StartGame();
        var button = table.Page.Boosters.GetPanel(BoosterType.Shuffle);
        Assert.Contains(button.FindAll<Image>(), image => image.IsActive && image.Name == BoosterType.Shuffle.Icon);
        fresh.Input.Tap(button);
        Assert.Equal(button.Icon.Picture, fresh.Game.Find<FlyingBooster>()?.Picture);
    }

    [Fact]
    public void Shop_describes_what_the_booster_does_on_the_table()
    {
        GameData.SetLevel(30);
        BoosterType.Shuffle.Stock.Set(0);
        StartGame();
        fresh.Input.Tap(table.Page.Boosters.GetPanel(BoosterType.Shuffle));
        fresh.Input.Wait(1);
        Assert.Contains(StateManager.I.ShowingPopups.Single().FindAll<Label>(), label => label.Text == "Stops the clock for 10 seconds. In levels, it shuffles the tiles.");
    }

    [Fact]
    public void Selected_boosters_take_effect_and_are_used_up_with_the_first_move()
    {
        GameData.SetLevel(30);
        foreach (var booster in TimedBooster.All)
        {
            booster.Stock.Set(1);
            booster.IsActive = true;
        }
        BoosterSelection.I.RememberSelection();
        var largeTable = Gameplay.I.Add(new FixedTable(new() { Triples = 4, Seconds = 75 }));
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0, largeTable);
        Assert.True(fresh.Input.WaitUntil(() => !largeTable.IsBusy));
        fresh.Input.Wait(2);
        Assert.Equal(6, largeTable.Level!.Pieces.Count);
        Assert.InRange(largeTable.Page.Clock.RemainTime, 130, 135);
        Assert.All(TimedBooster.All, booster => Assert.Equal(1, booster.Stock.Count));
        Assert.Contains(largeTable.Level.Pieces.ToArray(), largeTable.Level.Tap);
        Assert.All(TimedBooster.All, booster => Assert.Equal(0, booster.Stock.Count));
    }
}
