namespace Trillium.Ports;

/// <summary>Loads and shows ads. Full-screen ads pause the game.</summary>
public interface IAdNetwork
{
    /// <summary>Raised after the method that causes the event has returned. For a video watched to its end, RewardReceived comes
    /// before Hidden.</summary>
    event Action<AdFormat, AdEvent, AdInfo>? AdEventRaised;

    /// <summary>Country of the player as determined by the ad network; empty if unknown.</summary>
    string Country { get; }

    void Initialise(string apiKey, Action onInitialised);
    void SetUser(string id);
    /// <summary>Sets an additional option of the ad network: for one ad unit, or for all if <paramref name="unit"/> is null.</summary>
    void SetParameter(string key, string value, string? unit = null);

    void Load(AdFormat format, string unit);
    bool IsReady(AdFormat format, string unit);
    void Show(AdFormat format, string unit, string placement);

    /// <summary>Shows or hides the banner at the bottom of the canvas.</summary>
    void ShowBanner(bool isShown);
}
