using Trillium.App;
using Trillium.Board;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>The table as a kind of level in the whole game.</summary>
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

    void Begin()
    {
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("test", 0, table);
        Assert.True(fresh.Hand.WaitUntil(() => !table.IsBusy));
    }

    [Fact]
    public void A_win_turns_the_time_that_is_left_into_stars_and_leaves_the_road_alone()
    {
        var level = GameData.GetCurrentLevel();
        Begin();
        Win();
        Assert.Equal(("won ", 3, level), (events, table.StarCount, GameData.GetCurrentLevel()));
    }

    /// <summary>Its pieces are still on their way when the window is closed.</summary>
    [Fact]
    public void The_last_tap_wins_whatever_happens_then()
    {
        var isBooked = false;
        Gameplay.I.LevelCompleted += _ => isBooked = true;
        Begin();
        while (table.Level!.Pieces.Count > 0)
        {
            Assert.False(isBooked);
            Assert.True(table.Level.Tap(table.Level.Pieces.First(piece => !piece.IsCovered)));
        }
        Assert.Equal((true, 3, ""), (isBooked, table.StarCount, events));
        fresh.Hand.Wait(3);
        Assert.Equal(("won ", 3), (events, table.StarCount));
    }

    [Fact]
    public void Who_runs_out_of_time_may_go_on_with_another_minute()
    {
        List<string> notes = [];
        fresh.Game.Register<IAnalytics>(new Notebook(notes));
        Begin();
        table.Page.Clock.Step(74.5f);
        fresh.Hand.Wait(1);
        Assert.Equal("lost ", events);
        Assert.Contains(notes, note => note.EndsWith("reason=out_of_time"));
        Assert.DoesNotContain(notes, note => note.StartsWith("OutOfBox"));
        StateManager.I.ExitPopUpAll();
        Gameplay.I.OnRevive();
        fresh.Hand.Wait(2);
        Assert.True(table.Level!.IsOpen);
        Assert.InRange(table.Page.Clock.RemainTime, 57, 60);
    }

    [Fact]
    public void No_time_passes_behind_a_popup_and_in_a_pause()
    {
        Begin();
        Gameplay.I.ShowPausePanel();
        fresh.Hand.Wait(1);
        var left = table.Page.Clock.RemainTime;
        fresh.Hand.Wait(3);
        Assert.Equal(left, table.Page.Clock.RemainTime);
        table.Pause();
        StateManager.I.ExitPopUpAll();
        fresh.Hand.Wait(3);
        Assert.Equal(left, table.Page.Clock.RemainTime);
        table.UnPause();
        fresh.Hand.Wait(3);
        Assert.InRange(table.Page.Clock.RemainTime, left - 3.5f, left - 2.5f);
    }

    [Theory]
    [InlineData("closed", true)]
    [InlineData("lost", false)]
    [InlineData("won", false)]
    [InlineData("begun anew", false)]
    [InlineData("left", false)]
    public void Who_paid_to_go_on_has_the_coins_again_when_the_game_was_closed_but_not_after_its_end(string end, bool isGivenBack)
    {
        Stock.Coins.Set(5000);
        Begin();
        Lose();
        Assert.True(SecondChance.TryPay());
        var left = Stock.Coins.Count;
        Assert.True(left < 5000);
        StateManager.I.ExitPopUpAll();
        Gameplay.I.OnRevive();
        fresh.Hand.Wait(1.5f);
        if (end == "lost") Lose();
        else if (end == "won") Win();
        else if (end == "begun anew") Gameplay.I.RestartGame("test", "test");
        else if (end == "left") Gameplay.I.OnBackToHome();
        fresh.Hand.Wait(4);
        for (var start = 0; start < 2; start++)
        {
            ObjectRoom.Register(fresh.Game, _ => { });
            fresh.Hand.Wait(0.1f);
        }
        Assert.Equal(isGivenBack ? 5000 : left, Stock.Coins.Count);
    }

    void Win()
    {
        while (table.Level!.Pieces.Count > 0)
        {
            Assert.True(table.Level.Tap(table.Level.Pieces.First(piece => !piece.IsCovered)));
            fresh.Hand.Wait(1.5f);
        }
    }

    void Lose()
    {
        table.Page.Clock.Step(100);
        fresh.Hand.Wait(1);
    }

    [Fact]
    public void A_booster_that_would_do_nothing_now_is_not_spent()
    {
        GameData.SetLevel(30);
        Begin();
        foreach (var (booster, left) in new[] { (BoosterType.TileReturn, 3), (BoosterType.Shuffle, 2), (BoosterType.ExtraBox, 2) })
        {
            for (var taps = 0; taps < 2; taps++)
            {
                fresh.Hand.Tap(table.Page.Boosters.GetPanel(booster));
                fresh.Hand.Wait(2);
            }
            Assert.Equal(left, booster.Stock.Count);
        }
    }

    [Fact]
    public void What_the_player_took_along_is_spent_and_helps()
    {
        GameData.SetLevel(30);
        foreach (var booster in TimedBooster.All)
        {
            booster.Stock.Set(1);
            booster.IsActive = true;
        }
        BoosterSelection.I.Take();
        var large = Gameplay.I.Add(new FixedTable(new() { Triples = 4, Seconds = 75 }));
        StateManager.I.Begin("Game", enters: true);
        Gameplay.I.PlayGame("test", 0, large);
        Assert.True(fresh.Hand.WaitUntil(() => !large.IsBusy));
        fresh.Hand.Wait(2);
        Assert.Equal(6, large.Level!.Pieces.Count);
        Assert.InRange(large.Page.Clock.RemainTime, 130, 135);
        Assert.All(TimedBooster.All, booster => Assert.Equal(0, booster.Stock.Count));
    }
}
