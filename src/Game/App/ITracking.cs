using Trillium.Engine;

namespace Trillium.App;

/// <summary>Where App reports what the player does. The tracking room answers to it; while nobody does, nothing is noted.</summary>
public interface ITracking
{
    static ITracking? I => Game.Current.Find<ITracking>();

    void TrackEvent(string name, params (string Key, object? Value)[] parameters);
    void TrackEarnVirtualCurrency(string currency, int amount);
    void TrackSpendVirtualCurrency(string currency, int amount, string item);
}
