using System.Net;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Determines the player's public IP address. Only if the settings contain a web service for that, which they do not by default, and the
/// player has not refused consent to analytics.</summary>
public sealed class IPDetector
{
    static readonly Stored<string> lastKnown = new("current_ip", "", StorageScope.Device);

    public static IPDetector I => Game.Current.Get(() => new IPDetector());

    /// <summary>Empty if it is unknown.</summary>
    public string Address { get; private set; } = "";

    public void RequestIP()
    {
        var (service, key) = (FirebaseRemoteConfigMgr.IPApiAddress, FirebaseRemoteConfigMgr.IPApiKey);
        if (service.Length == 0 || key.Length == 0 || IConsent.ForbidsAnalytics) return;
        Game.Current.Find<IWebClient>()?.Get($"{service}/json?key={Uri.EscapeDataString(key)}", OnResponse);
    }

    void OnResponse(string? response)
    {
        // The response may be an error page without an address.
        var found = ConfigLoader.Load(response ?? "", "", json => (string?)json["query"] ?? "");
        Address = IPAddress.TryParse(found, out _) ? found : lastKnown.Value;
        if (Address.Length > 0) lastKnown.Value = Address;
    }
}
