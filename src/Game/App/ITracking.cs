using Trillium.Engine;

namespace Trillium.App;

/// <summary>Reports analytics events. Implemented by the Tracking folder, on which the App folder must not depend.</summary>
public interface ITracking
{
    static ITracking? I => Game.Current.Find<ITracking>();

    void TrackEvent(string name, params (string Key, object? Value)[] parameters);
    void TrackEarnVirtualCurrency(string currency, int amount);
    void TrackSpendVirtualCurrency(string currency, int amount, string item);
}
