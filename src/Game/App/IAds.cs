using Trillium.Engine;

namespace Trillium.App;

/// <summary>What App asks of the ads. The room of ads answers to it; while nobody does, there are none.</summary>
public interface IAds
{
    static IAds? I => Game.Current.Find<IAds>();

    /// <summary>There are ads, and the last one that filled the screen is long enough ago.</summary>
    bool MayInterrupt { get; }
    /// <summary>Answers whether one was shown.</summary>
    void ShowInterstitial(Action<bool> callback, string reason);
    void ShowBannerOnEnter();
}
