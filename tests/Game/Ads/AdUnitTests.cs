using Trillium.Ads;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Which ad units load, and when.</summary>
public sealed class AdUnitTests
{
    const string ThreeFloors =
        """ "default": { "inter_enabled": true, "inter_priority": ["Interstitial_03", "Nobody", "Interstitial_01", "Interstitial_03"] } """;

    readonly Game game = new();

    /// <summary>The loads of interstitials, each with its second after the first.</summary>
    string Load(string settings, Dictionary<string, double?> revenues, float seconds = 32)
    {
        var network = new ScriptedNetwork { Revenues = revenues };
        game.Register<IAdNetwork>(network);
        game.Register<IRemoteConfiguration>(new Settings { ["MultipleAdUnits"] = settings });
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        new Hand(game).Wait(seconds + 2);
        var loads = network.Loads.Where(load => load.Unit.StartsWith("interstitial")).ToList();
        return string.Join(", ", loads.Select(load => $"{load.Time - loads[0].Time} {load.Unit}"));
    }

    [Theory]
    [InlineData("", "0 interstitial, 2 interstitial, 6 interstitial, 14 interstitial, 30 interstitial")]
    [InlineData($"{{ {ThreeFloors} }}", "0 interstitial-3, 2 interstitial-1, 6 interstitial, 14 interstitial-3, 30 interstitial-1")]
    [InlineData($$"""{ {{ThreeFloors}}, "min_ram": 2097152 }""", "0 interstitial, 2 interstitial, 6 interstitial, 14 interstitial, 30 interstitial")]
    public void A_failed_load_is_followed_by_the_next_floor_after_ever_longer(string settings, string expected) =>
        Assert.Equal(expected, Load(settings, new() { ["interstitial"] = null, ["interstitial-1"] = null, ["interstitial-3"] = null }));

    [Theory]
    [InlineData("waterfall", 0, "0 interstitial-3")]
    [InlineData("waterfall", 2, "0 interstitial-3, 2 interstitial-1, 4 interstitial, 6 interstitial-3")]
    [InlineData(" Parallel ", 0, "0 interstitial-3, 0 interstitial-1, 0 interstitial")]
    public void A_network_that_does_not_answer_is_waited_for_as_the_settings_say(string strategy, int timeOut, string expected) =>
        Assert.Equal(expected, Load($$"""{ {{ThreeFloors}}, "strategy": "{{strategy}}", "time_out": {{timeOut}} }""", [], seconds: 7));

    [Fact]
    public void Of_several_ads_the_one_that_earns_most_is_shown_and_of_equal_ones_the_higher_floor()
    {
        Load($$"""{ {{ThreeFloors}}, "strategy": "parallel" }""",
            new() { ["interstitial-3"] = 0.02, ["interstitial-1"] = 0.05, ["interstitial"] = 0.05 });
        AdsManager.I.ShowInterstitial(_ => { }, "test");
        new Hand(game).Wait(2);
        Assert.Equal([("interstitial-1", "test")], ((ScriptedNetwork)game.Get<IAdNetwork>()).Shows);
    }

    [Theory]
    [InlineData("true", true)]
    [InlineData("false", false)]
    public void One_setting_takes_all_ads_away(string hasAds, bool isExpected)
    {
        var network = new ScriptedNetwork();
        game.Register<IAdNetwork>(network);
        game.Register<IRemoteConfiguration>(new Settings { ["HasAds"] = hasAds });
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        new Hand(game).Wait(3);
        AdsManager.I.ShowBannerOnEnter();
        Assert.Equal((isExpected, isExpected, isExpected), (network.Loads.Count > 0, network.HasBanner, SafeArea.Bottom > 0));
        // Freedom from ads is only sold where there are some.
        Assert.Equal(isExpected, !AdsManager.I.IsAdsRemoved());
        AdsManager.I.PurchaseRemoveAds();
        Assert.Equal((false, 0), (network.HasBanner, SafeArea.Bottom));
    }

    [Theory]
    [InlineData("""{ "default": { "inter_enabled": "TRUE", "rv_enabled": "False", "inter_priority": ["a"] }, "time_out": -1 }""", true)]
    [InlineData("""{ "default": { "inter_enabled": true, "inter_ad_units": 999999999, "inter_priority": [] } }""", true)]
    [InlineData("""{ "default": { "inter_enabled": true }, "unknown": [1] }""", true)]
    [InlineData("""{ "default": { "inter_enabled": true, "inter_ad_units": -1 } }""", false)]
    [InlineData("""{ "default": { "inter_enabled": true, "inter_ad_units": 999999999999999 } }""", false)]
    [InlineData("""{ "default": { "inter_enabled": " true" } }""", false)]
    [InlineData("""{ "default": { "inter_enabled": 1 } }""", false)]
    [InlineData("""{ "default": { "inter_enabled": true, "inter_priority": "a" } }""", false)]
    [InlineData("""{ "default": { "inter_enabled": true, "inter_priority": ["a", null] } }""", false)]
    [InlineData("""{ "default": { "inter_enabled": true }, "min_ram": 2.5 }""", false)]
    [InlineData("""{ "default": { "inter_enabled": true }, "min_ram": "2" }""", false)]
    [InlineData("""{ "default": { "inter_enabled": true }, "strategy": "fast" }""", false)]
    [InlineData("""{ "default": { "inter_enabled": true }, "strategy": null }""", false)]
    [InlineData("""{ "default": { "inter_enabled": true }""", false)]
    [InlineData("""{ "default": null }""", false)]
    [InlineData("null", false)]
    [InlineData("", false)]
    public void Settings_with_any_flaw_leave_the_main_unit_alone(string settings, bool isTaken) =>
        Assert.Equal(isTaken, MultipleAdUnitConfigData.Read(settings).Interstitial.IsEnabled);
}
