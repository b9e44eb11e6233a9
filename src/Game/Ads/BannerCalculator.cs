namespace Trillium.Ads;

/// <summary>Calculates the space that the banner takes at the bottom of the canvas.</summary>
static class BannerCalculator
{
    /// <summary>Space for the banner and a gap above it, in canvas units.</summary>
    public const float Height = 126 + 10;

    /// <summary>Space that the banner needs now; 0 if ads are removed.</summary>
    public static float BannerHeight => AdsManager.I.IsAdsRemoved() ? 0 : Height;
}
