using Trillium.Engine;

namespace Trillium.Ads;

/// <summary>How much of the screen's foot belongs to the banner.</summary>
public sealed class BannerCalculator
{
    public static BannerCalculator I => Game.Current.Get(() => new BannerCalculator());

    /// <summary>In canvas units; 0 without ads. Screens lift their lowest controls by it.</summary>
    public float BannerHeight => 0;
}
