using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class RestorePanelTests
{
    readonly Game game = new();
    readonly InputSimulator input;

    public RestorePanelTests() => input = new(game);

    static bool IsShown => RestorePanel.I.Visible;

    [Theory]
    [InlineData("LOADING")]
    [InlineData("Loading...")]
    [InlineData("Verifying...")]
    public void Panel_closes_after_a_timeout(string text)
    {
        game.Clock.Scale = 0;
        RestorePanel.I.Show(text);
        input.Wait(29);
        Assert.True(RestorePanel.I.IsStarted);
        input.Wait(1);
        Assert.True(IsShown && !RestorePanel.I.IsStarted);
        input.Wait(2);
        Assert.False(IsShown);
    }

    [Fact]
    public void Screens_below_the_panel_are_blocked_until_it_closes()
    {
        var screens = game.Persistent.Add(new StateManager());
        RestorePanel.I.Show("LOADING");
        RestorePanel.I.Show("Verifying...");
        Assert.True(screens.IsInputBlocked);
        RestorePanel.I.Hide("NO INTERNET");
        input.Wait(1);
        Assert.True(screens.IsInputBlocked);
        input.Wait(2);
        Assert.False(screens.IsInputBlocked);
    }

    [Fact]
    public void Delayed_hide_does_not_close_the_panel_once_it_is_shown_again()
    {
        RestorePanel.I.Show("LOADING");
        RestorePanel.I.Hide("PURCHASE FAILED");
        input.Wait(1);
        RestorePanel.I.Show("LOADING");
        input.Wait(5);
        Assert.True(IsShown);
        RestorePanel.I.InstantHide();
        Assert.False(IsShown);
        RestorePanel.I.Hide("NO INTERNET");
        Assert.False(IsShown);
    }
}
