using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class ShortcutTests
{
    [Fact]
    public void Report_argument_opens_the_help()
    {
        using var fresh = new FreshGame();
        Shortcuts.Open(StartOptions.Parse(["--player", "Ann"])!.Shortcut);
        Assert.Null(fresh.Game.Find<TextPage>());
        Shortcuts.Open(StartOptions.Parse(["Report", "--player", "Ann"])!.Shortcut);
        Assert.Equal("Help", fresh.Game.Find<TextPage>()?.Name);
        Assert.Null(StartOptions.Parse(["dance"]));
    }

    [Fact]
    public void Clock_and_combo_stand_still_while_the_help_covers_a_level()
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(30);
        var table = new FixedTable(new() { Triples = 1, Seconds = 75 });
        Gameplay.I.Add(table);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("test", 0, table);
        Assert.True(fresh.Input.WaitUntil(() => !table.IsBusy));
        var combo = GameController.I.Page.Combo;
        combo.ResetNewGame(30);
        combo.OnMatchCombined(default);
        Shortcuts.Open("report");
        fresh.Input.Wait(0.1f);
        var remaining = table.Page.Clock.RemainTime;
        fresh.Input.Wait(20);
        Assert.Equal((remaining, 2), (table.Page.Clock.RemainTime, combo.ComboMultiplier));
        fresh.Input.Press(Key.Back);
        fresh.Input.Wait(20);
        Assert.Equal((true, 1), (table.Page.Clock.RemainTime < remaining - 19, combo.ComboMultiplier));
    }

    [Theory]
    [InlineData(12, false, "Reach level 20 to open", "")]
    [InlineData(25, false, null, "MissionPass")]
    [InlineData(25, true, null, "MissionPass")]
    public void Pass_shortcut_opens_the_mission_pass_at_home_if_it_is_unlocked(
        int level, bool isGameRestarted, string? expectedHint, string expectedPopUp)
    {
        using var fresh = new FreshGame();
        var world = new World(new());
        world.Register(fresh.Game);
        fresh.Game.Register(new GameRestart(() =>
        {
            fresh.Restart();
            FirebaseRemoteConfigMgr.Fetch();
            return fresh.Game;
        }));
        GameData.SetLevel(level - 1);
        FirebaseRemoteConfigMgr.Fetch();
        Shortcuts.Open("pass");
        // A second click must not open it again later.
        Shortcuts.Open("pass");
        fresh.Input.Wait(2);
        Assert.Empty(StateManager.I.ShowingPopups);
        if (isGameRestarted)
        {
            var previous = fresh.Game;
            GameRestart.Start();
            Assert.True(fresh.Input.WaitUntil(() => previous.Successor is not null));
        }
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.IsPopUpShowing || fresh.Game.Find<Toast>() is not null));
        Assert.Equal((expectedHint, expectedPopUp),
            (fresh.Game.Find<Toast>()?.Find<Label>()!.Text, string.Join(' ', StateManager.I.ShowingPopups.Select(each => each.Name))));
        StateManager.I.ExitPopUpAll();
        fresh.Input.Wait(2);
        Assert.Empty(StateManager.I.ShowingPopups);
    }
}
