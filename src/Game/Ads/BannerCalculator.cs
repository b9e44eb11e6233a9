namespace Trillium.Ads;

/// <summary>How much of the canvas's foot belongs to the banner.</summary>
static class BannerCalculator
{
    /// <summary>Of the strip and the gap above it, in canvas units.</summary>
    public const float Height = 126 + 10;

    /// <summary>The same, or 0 for players without ads.</summary>
    public static float BannerHeight => AdsManager.I.IsAdsRemoved() ? 0 : Height;
}
