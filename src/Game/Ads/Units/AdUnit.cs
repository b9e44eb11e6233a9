using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>One of the prices at which the network is asked for an ad.</summary>
sealed class AdUnit(IAdNetwork network, AdFormat format, string id)
{
    Tween? timeOut;

    public string Id => id;
    public bool IsLoading { get; private set; }
    public bool IsAvailable => network.IsReady(format, id);
    /// <summary>What the ad loaded last is worth.</summary>
    public double Revenue { get; private set; }

    /// <param name="seconds">After which <paramref name="missed"/> is called when there is no ad yet; never when below 1.</param>
    public void LoadAd(int seconds, Action missed)
    {
        IsLoading = true;
        StopTimeOut();
        if (seconds >= 1)
        {
            timeOut = Game.Current.Scope.After(seconds, () =>
            {
                if (!IsAvailable) missed();
            });
        }
        network.Load(format, id);
    }

    public void StopTimeOut() => timeOut?.Kill();

    /// <summary>When the last ad came.</summary>
    public double LoadedAt { get; private set; }

    public void Loaded(double revenue) => (IsLoading, Revenue, LoadedAt) = (false, revenue, Game.Current.Clock.Real);

    public void LoadFailed() => IsLoading = false;
}
