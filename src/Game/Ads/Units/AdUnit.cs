using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>An ad unit of the ad network, from which ads are loaded. Each unit has a different minimum price.</summary>
sealed class AdUnit(IAdNetwork network, AdFormat format, string id)
{
    Tween? timeoutTimer;

    public string Id => id;
    public bool IsLoading { get; private set; }
    public bool IsAvailable => network.IsReady(format, id);
    /// <summary>Revenue of the last loaded ad in US dollars.</summary>
    public double Revenue { get; private set; }

    /// <param name="seconds">Time after which <paramref name="onTimeout"/> is called if no ad has loaded. Below 1, it is never called.</param>
    public void LoadAd(int seconds, Action onTimeout)
    {
        IsLoading = true;
        CancelTimeout();
        if (seconds >= 1)
        {
            timeoutTimer = Game.Current.Scope.After(seconds, () =>
            {
                if (!IsAvailable) onTimeout();
            });
        }
        network.Load(format, id);
    }

    public void CancelTimeout() => timeoutTimer?.Kill();

    /// <summary>When the last ad was loaded, in seconds of real time since the game was started.</summary>
    public double LoadedAt { get; private set; }

    /// <summary>Called when the network has loaded an ad for this unit.</summary>
    public void Loaded(double revenue) => (IsLoading, Revenue, LoadedAt) = (false, revenue, Game.Current.Clock.Real);

    public void LoadFailed() => IsLoading = false;
}
