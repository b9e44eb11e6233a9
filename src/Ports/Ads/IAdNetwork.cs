namespace Trillium.Ports;

/// <summary>Loads and shows ads. Full-screen ads pause the game and raise Displayed, RevenuePaid, RewardReceived (only for a video watched to its
/// end) and Hidden, in this order. No event is raised during the call that causes it.</summary>
public interface IAdNetwork
{
    event Action<AdFormat, AdEvent, AdInfo>? AdEventRaised;

    /// <summary>Country of the player as determined by the ad network; empty if unknown.</summary>
    string Country { get; }

    void Initialise(string key, Action onInitialised);
    void SetUser(string id);
    /// <summary>Sets an additional option of the ad network: for one ad unit, or for all if <paramref name="unit"/> is null.</summary>
    void SetParameter(string key, string value, string? unit = null);

    void Load(AdFormat format, string unit);
    bool IsReady(AdFormat format, string unit);
    void Show(AdFormat format, string unit, string placement);

    /// <summary>Shows or hides the banner at the bottom of the canvas.</summary>
    void ShowBanner(bool isShown);
}
