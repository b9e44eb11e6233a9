using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class RestorePanelTests
{
    readonly Game game = new();
    readonly Hand hand;

    public RestorePanelTests() => hand = new(game);

    static bool IsShown => RestorePanel.I.Visible;

    [Theory]
    [InlineData("LOADING")]
    [InlineData("Loading...")]
    [InlineData("Verifying...")]
    public void Nobody_waits_for_ever(string text)
    {
        game.Clock.Scale = 0;
        RestorePanel.I.Show(text);
        hand.Wait(29);
        Assert.True(RestorePanel.I.IsStarted);
        hand.Wait(1);
        Assert.True(IsShown && !RestorePanel.I.IsStarted);
        hand.Wait(2);
        Assert.False(IsShown);
    }

    [Fact]
    public void Whatever_lies_below_cannot_be_closed_meanwhile()
    {
        var screens = game.Lasting.Add(new StateManager());
        RestorePanel.I.Show("LOADING");
        RestorePanel.I.Show("Verifying...");
        Assert.True(screens.IsShielded);
        RestorePanel.I.Hide("NO INTERNET");
        hand.Wait(1);
        Assert.True(screens.IsShielded);
        hand.Wait(2);
        Assert.False(screens.IsShielded);
    }

    [Fact]
    public void The_end_of_one_wait_does_not_uncover_the_next()
    {
        RestorePanel.I.Show("LOADING");
        RestorePanel.I.Hide("PURCHASE FAILED");
        hand.Wait(1);
        RestorePanel.I.Show("LOADING");
        hand.Wait(5);
        Assert.True(IsShown);
        RestorePanel.I.InstantHide();
        Assert.False(IsShown);
        RestorePanel.I.Hide("NO INTERNET");
        Assert.False(IsShown);
    }
}
