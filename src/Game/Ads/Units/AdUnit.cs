using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>An ad unit of the network. Each one asks for ads at a different minimum price.</summary>
sealed class AdUnit(IAdNetwork network, AdFormat format, string id)
{
    Tween? timeOut;

    public string Id => id;
    public bool IsLoading { get; private set; }
    public bool IsAvailable => network.IsReady(format, id);
    /// <summary>Revenue of the last loaded ad in US dollars.</summary>
    public double Revenue { get; private set; }

    /// <param name="seconds">Calls <paramref name="onTimeout"/> if there is no ad after this time; never if below 1.</param>
    public void LoadAd(int seconds, Action onTimeout)
    {
        IsLoading = true;
        StopTimeOut();
        if (seconds >= 1)
        {
            timeOut = Game.Current.Scope.After(seconds, () =>
            {
                if (!IsAvailable) onTimeout();
            });
        }
        network.Load(format, id);
    }

    public void StopTimeOut() => timeOut?.Kill();

    /// <summary>Time at which the last ad was loaded.</summary>
    public double LoadedAt { get; private set; }

    /// <summary>Called when the network has loaded an ad for this unit.</summary>
    public void Loaded(double revenue) => (IsLoading, Revenue, LoadedAt) = (false, revenue, Game.Current.Clock.Real);

    public void LoadFailed() => IsLoading = false;
}
