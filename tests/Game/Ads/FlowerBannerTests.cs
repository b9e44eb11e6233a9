using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class FlowerBannerTests
{
    [Fact]
    public void The_flowers_at_the_foot_are_those_of_the_place_and_change_behind_the_petals()
    {
        using var fresh = new FreshGame();
        // Among corals.
        GameData.SetLevel(12 * Places.LevelsInAPlace + 1);
        StateManager.I.Begin("Home", enters: true);
        fresh.Game.Get<LocalAdNetwork>().ShowBanner(true);
        string Seen() => fresh.Game.Lasting.Find<FlowerBanner>()!.FindAll<Image>().First().Picture.Name;
        StateHome.I.Stay.Cancel();
        StateHome.I.Play();
        fresh.Hand.Wait(PetalTransition.CoverTime - 0.2f);
        Assert.Equal("ads/banner", Seen());
        fresh.Hand.Wait(0.4f);
        Assert.Equal("ads/banner-sea", Seen());
    }
}
