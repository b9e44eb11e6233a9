using Trillium.Engine;

namespace Trillium.App;

/// <summary>The part of the ads that the App folder uses. Implemented by the Ads folder.</summary>
public interface IAds
{
    static IAds? I => Game.Current.Find<IAds>();

    /// <summary>Whether a full-screen ad may be shown now. Check this first: <see cref="ShowInterstitial"/> ignores the minimum time between
    /// ads.</summary>
    bool MayInterrupt { get; }
    /// <summary>Shows a full-screen ad if possible, and calls back with whether it was shown.</summary>
    void ShowInterstitial(Action<bool> callback, string reason);
    /// <summary>If the player gets ads, shows the banner at the bottom of the screen and reserves space for it.</summary>
    void ShowBannerOnEnter();
}
