using System.Numerics;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class HomePagesTests : IDisposable
{
    readonly FreshGame fresh = new();

    public HomePagesTests()
    {
        StateManager.I.Begin("Home", enters: true);
        fresh.Hand.Wait(0.5f);
    }

    public void Dispose() => fresh.Dispose();

    /// <summary>The finger goes down on the button that begins a level.</summary>
    [Theory]
    [InlineData(-190, 0, TabType.Home)]
    [InlineData(-260, 0, TabType.Guild)]
    [InlineData(260, 0, TabType.Collection)]
    [InlineData(260, 400, TabType.Home)]
    public void A_finger_that_pulls_far_enough_aside_turns_the_page_and_presses_nothing(int aside, int down, TabType there)
    {
        var from = StateHome.I.PlayButton.CanvasArea.Center;
        fresh.Hand.Drag(from, from + new Vector2(aside, down));
        fresh.Hand.Wait(1);
        Assert.Equal(("Home", there), (StateManager.I.CurrentStateName, StateHome.I.Pages.Current));
        Assert.Equal([there == TabType.Home], StateHome.I.Pages.FindAll<MainPage>().Select(page => page.IsActive));
    }

    [Fact]
    public void Past_the_last_page_it_swings_back()
    {
        StateHome.I.Pages.Choose(TabType.Shop);
        fresh.Hand.Wait(1);
        fresh.Hand.Drag(new(200, 150), new(1000, 150));
        fresh.Hand.Wait(1);
        Assert.Equal(TabType.Shop, StateHome.I.Pages.Current);
        Assert.Equal(540, StateHome.I.Pages.FindAll<HomePage>().First().CanvasArea.Center.X, 1f);
    }
}
