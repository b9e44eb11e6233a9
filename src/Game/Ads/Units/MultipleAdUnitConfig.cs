namespace Trillium.Ads;

/// <summary>The ad units that the game has with its network. The settings choose among them by their names.</summary>
static class MultipleAdUnitConfig
{
    public const string Banner = "banner";

    public static readonly AdUnitId MainInterstitial = new("main", "interstitial"), MainRewarded = new("main", "rewarded");

    public static readonly IReadOnlyList<AdUnitId>
        Interstitials = [new("Interstitial_01", "interstitial-1"), new("Interstitial_02", "interstitial-2"), new("Interstitial_03", "interstitial-3")],
        Rewarded = [new("Rewarded_01", "rewarded-1"), new("Rewarded_02", "rewarded-2"), new("Rewarded_03", "rewarded-3")];
}
