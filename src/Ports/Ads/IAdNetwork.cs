namespace Trillium.Ports;

/// <summary>Full-screen ads and the banner. No event comes inside the call that causes it. While a full-screen ad is up the game stands still;
/// its events are Displayed, RevenuePaid, RewardReceived (a video watched to its end) and Hidden, in this order.</summary>
public interface IAdNetwork
{
    event Action<AdFormat, AdEvent, AdInfo>? Happened;

    string Country { get; }

    void Initialise(string key, Action initialised);
    void SetUser(string id);
    /// <summary>An extra setting, for one ad unit or for all.</summary>
    void SetParameter(string key, string value, string? unit = null);

    void Load(AdFormat format, string unit);
    bool IsReady(AdFormat format, string unit);
    void Show(AdFormat format, string unit, string placement);

    /// <summary>The banner lies along the foot of the canvas. One that has not loaded yet shows as soon as it can.</summary>
    void ShowBanner(bool isShown);
}
