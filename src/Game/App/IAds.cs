using Trillium.Engine;

namespace Trillium.App;

/// <summary>The ads that this folder needs, implemented by the Ads folder. Without an implementation there are none.</summary>
public interface IAds
{
    static IAds? I => Game.Current.Find<IAds>();

    /// <summary>Whether an ad may cover the screen: ads are enabled, and the last one was long enough ago.</summary>
    bool MayInterrupt { get; }
    /// <summary>Calls back with whether an ad was shown.</summary>
    void ShowInterstitial(Action<bool> callback, string reason);
    /// <summary>Reserves space for the banner at the bottom of the screen, and shows it.</summary>
    void ShowBannerOnEnter();
}
