using Trillium.Ads;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Tests which ad units the game asks for ads, and when.</summary>
public sealed class AdUnitTests
{
    /// <summary>Part of the setting MultipleAdUnits. It lists two ad units, which are asked before the main one. The unknown and the repeated name
    /// are ignored.</summary>
    const string AdUnitsJson =
        """ "default": { "inter_enabled": true, "inter_priority": ["Interstitial_03", "Nobody", "Interstitial_01", "Interstitial_03"] } """;

    readonly Game game = new();

    /// <summary>Returns which interstitial units are asked for an ad within this many seconds, each with the seconds since the first
    /// request.</summary>
    string RecordLoads(string settings, Dictionary<string, double?> revenues, float seconds = 32)
    {
        var network = new ScriptedAdNetwork { Revenues = revenues };
        game.Register<IAdNetwork>(network);
        game.Register<IRemoteConfiguration>(new Settings { ["MultipleAdUnits"] = settings });
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        new InputSimulator(game).Wait(seconds + 2);
        var loads = network.Loads.Where(load => load.Unit.StartsWith("interstitial")).ToList();
        return string.Join(", ", loads.Select(load => $"{load.Time - loads[0].Time} {load.Unit}"));
    }

    [Theory]
    [InlineData("", "0 interstitial, 2 interstitial, 6 interstitial, 14 interstitial, 30 interstitial")]
    [InlineData($"{{ {AdUnitsJson} }}", "0 interstitial-3, 2 interstitial-1, 6 interstitial, 14 interstitial-3, 30 interstitial-1")]
    [InlineData($$"""{ {{AdUnitsJson}}, "min_ram": 2097152 }""", "0 interstitial, 2 interstitial, 6 interstitial, 14 interstitial, 30 interstitial")]
    public void Failed_load_is_retried_with_the_next_ad_unit_after_increasing_delays(string settings, string expected) =>
        Assert.Equal(expected, RecordLoads(settings, new() { ["interstitial"] = null, ["interstitial-1"] = null, ["interstitial-3"] = null }));

    [Theory]
    [InlineData("waterfall", 0, "0 interstitial-3")]
    [InlineData("waterfall", 2, "0 interstitial-3, 2 interstitial-1, 4 interstitial, 6 interstitial-3")]
    [InlineData(" Parallel ", 0, "0 interstitial-3, 0 interstitial-1, 0 interstitial")]
    public void Strategy_and_timeout_determine_when_further_ad_units_are_asked_if_none_responds(string strategy, int timeOut, string expected) =>
        Assert.Equal(expected, RecordLoads($$"""{ {{AdUnitsJson}}, "strategy": "{{strategy}}", "time_out": {{timeOut}} }""", [], seconds: 7));

    [Fact]
    public void Ad_with_the_highest_revenue_is_shown_and_in_a_tie_the_one_with_the_higher_priority()
    {
        RecordLoads($$"""{ {{AdUnitsJson}}, "strategy": "parallel" }""",
            new() { ["interstitial-3"] = 0.02, ["interstitial-1"] = 0.05, ["interstitial"] = 0.05 });
        AdsManager.I.ShowInterstitial(_ => { }, "test");
        new InputSimulator(game).Wait(2);
        Assert.Equal([("interstitial-1", "test")], ((ScriptedAdNetwork)game.Get<IAdNetwork>()).ShowRequests);
    }

    [Theory]
    [InlineData("true", true)]
    [InlineData("false", false)]
    public void Setting_HasAds_turns_all_ads_on_or_off(string setting, bool areAdsExpected)
    {
        var network = new ScriptedAdNetwork();
        game.Register<IAdNetwork>(network);
        game.Register<IRemoteConfiguration>(new Settings { ["HasAds"] = setting });
        AdsManager.I.Init();
        FirebaseRemoteConfigMgr.Fetch();
        new InputSimulator(game).Wait(3);
        AdsManager.I.ShowBannerOnEnter();
        Assert.Equal((areAdsExpected, areAdsExpected, areAdsExpected), (network.Loads.Count > 0, network.HasBanner, SafeArea.BottomInset > 0));
        // If ads are turned off, they count as removed, so the game does not offer to remove them.
        Assert.Equal(areAdsExpected, !AdsManager.I.IsAdsRemoved());
        AdsManager.I.PurchaseRemoveAds();
        Assert.Equal((false, 0), (network.HasBanner, SafeArea.BottomInset));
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
    public void Additional_ad_units_are_used_only_if_all_settings_are_valid(string settings, bool isValid) =>
        Assert.Equal(isValid, MultipleAdUnitConfigData.Read(settings).Interstitial.IsEnabled);
}
