using Trillium.Engine;

namespace Trillium.App;

/// <summary>The part of the analytics that the App folder uses, implemented by the Tracking folder. Without an implementation nothing is
/// recorded.</summary>
public interface ITracking
{
    static ITracking? I => Game.Current.Find<ITracking>();

    void TrackEvent(string name, params (string Key, object? Value)[] parameters);
    void TrackEarnVirtualCurrency(string currency, int amount);
    void TrackSpendVirtualCurrency(string currency, int amount, string item);
}
