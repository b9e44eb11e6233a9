using Trillium.Ads;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class PostcardTests
{
    [Theory]
    [InlineData(6, true)]
    [InlineData(12, false)]
    public void Garden_does_not_bloom_on_a_postcard_while_it_is_under_snow(int month, bool isInBloom)
    {
        using var fresh = new FreshGame(day: new(2026, month, 20));
        var network = fresh.Game.Get<LocalAdNetwork>();
        network.Load(AdFormat.Interstitial, "unit");
        Assert.True(fresh.Input.WaitUntil(() => network.IsReady(AdFormat.Interstitial, "unit")));
        var places = new HashSet<string>();
        foreach (var _ in Postcard.PlaceNames)
        {
            network.Show(AdFormat.Interstitial, "unit", "test");
            fresh.Input.Wait(1);
            // Returns the game in which the ad runs.
            places.Add(fresh.Game.Suspend().Root.Find<Postcard>()!.Name);
            fresh.Input.Press(Key.Back);
            fresh.Input.Wait(1);
        }
        Assert.Equal(Postcard.PlaceNames.Where(place => isInBloom || place != "garden").Order(), places.Order());
    }
}
