using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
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
