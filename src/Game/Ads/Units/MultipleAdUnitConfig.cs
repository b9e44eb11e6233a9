namespace Trillium.Ads;

/// <summary>Lists the game's ad units in the ad network.</summary>
static class MultipleAdUnitConfig
{
    public const string Banner = "banner";
    const int PriceFloorCount = 3;

    public static readonly AdUnitId MainInterstitial = new("main", "interstitial"), MainRewarded = new("main", "rewarded");

    /// <summary>The ad units that the settings can add to the main ones.</summary>
    public static readonly IReadOnlyList<AdUnitId>
        Interstitials = [.. Enumerable.Range(1, PriceFloorCount).Select(floor => new AdUnitId($"Interstitial_0{floor}", $"interstitial-{floor}"))],
        Rewarded = [.. Enumerable.Range(1, PriceFloorCount).Select(floor => new AdUnitId($"Rewarded_0{floor}", $"rewarded-{floor}"))];

    /// <summary>Ids of all ad units except the banner.</summary>
    public static IEnumerable<string> AllIds => Interstitials.Append(MainInterstitial).Concat(Rewarded).Append(MainRewarded).Select(unit => unit.Id);
}
