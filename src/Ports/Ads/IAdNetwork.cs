namespace Trillium.Ports;

/// <summary>Shows full-screen ads and the banner. Raises events after the call that causes them, never during it. The game pauses during a
/// full-screen ad, whose events are Displayed, RevenuePaid, RewardReceived (if a video was watched to its end) and Hidden, in this order.</summary>
public interface IAdNetwork
{
    event Action<AdFormat, AdEvent, AdInfo>? AdEventRaised;

    string Country { get; }

    void Initialise(string key, Action onInitialised);
    void SetUser(string id);
    /// <summary>An extra setting, for one ad unit or for all.</summary>
    void SetParameter(string key, string value, string? unit = null);

    void Load(AdFormat format, string unit);
    bool IsReady(AdFormat format, string unit);
    void Show(AdFormat format, string unit, string placement);

    /// <summary>Shows the banner at the lower edge of the canvas, as soon as it has loaded.</summary>
    void ShowBanner(bool isShown);
}
