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
    public void Banner_matches_the_place_and_changes_behind_the_petal_transition()
    {
        using var fresh = new FreshGame();
        // The player's current level is in the coral reef.
        GameData.SetLevel(12 * Places.LevelsPerPlace + 1);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Game.Get<LocalAdNetwork>().ShowBanner(true);
        string GetPictureName() => fresh.Game.Persistent.Find<FlowerBanner>()!.FindAll<Image>().First().Picture.Name;
        StateHome.I.VisitScope.Cancel();
        StateHome.I.Play();
        fresh.Input.Wait(PetalTransition.CoverTime - 0.2f);
        Assert.Equal("ads/banner", GetPictureName());
        fresh.Input.Wait(0.4f);
        Assert.Equal("ads/banner-sea", GetPictureName());
    }

    [Fact]
    public void Banner_grows_without_a_gap_below()
    {
        using var fresh = new FreshGame();
        fresh.Game.Get<LocalAdNetwork>().ShowBanner(true);
        var bed = fresh.Game.Persistent.Find<FlowerBanner>()!.FindAll<Image>().First();
        var heights = new List<float>();
        for (var frame = 0; frame < 60; frame++)
        {
            fresh.Game.Step(InputSimulator.FrameSeconds);
            heights.Add(bed.Y);
        }
        Assert.Equal((0, 0), (heights.Min(), heights[^1]));
    }

    [Fact]
    public void Banner_returns_at_home_after_a_time_without_ads_that_ended_in_a_continued_level()
    {
        using var fresh = new FreshGame();
        AdsManager.AdFreeTimeReward.Grant(60, "test");
        fresh.Game.RaisePaused(true);
        fresh.Restart();
        StateManager.I.ShowFirst("Game", callsOnEnter: false);
        AdsManager.I.ShowBannerOnEnter();
        Assert.Equal(0, SafeArea.BottomInset);
        fresh.Clock.Advance(TimeSpan.FromMinutes(61));
        StateManager.I.LoadState("Home");
        fresh.Input.Wait(1);
        Assert.True(SafeArea.BottomInset > 0);
    }
}
