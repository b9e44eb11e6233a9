using System.Net;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Determines the player's public IP address with a web service, if the settings name one and the player has given consent.</summary>
public sealed class IPDetector
{
    static readonly Stored<string> lastKnownAddress = new("current_ip", "", StorageScope.Device);

    public static IPDetector I => Game.Current.Get(() => new IPDetector());

    /// <summary>The player's public IP address; empty if it is unknown.</summary>
    public string Address { get; private set; } = "";

    public void RequestIP()
    {
        var (serviceUrl, key) = (FirebaseRemoteConfigMgr.IPApiAddress, FirebaseRemoteConfigMgr.IPApiKey);
        if (serviceUrl.Length == 0 || key.Length == 0 || !IConsent.AllowsSending) return;
        Game.Current.Find<IWebClient>()?.Get($"{serviceUrl}/json?key={Uri.EscapeDataString(key)}", OnResponse);
    }

    /// <summary>Deletes the address, because the player has refused consent.</summary>
    public void Forget()
    {
        Address = "";
        lastKnownAddress.Delete();
    }

    void OnResponse(string? response)
    {
        if (!IConsent.AllowsSending) return;
        // The response may be an error page without an address. Then use the last known one.
        var receivedAddress = ConfigLoader.Load(response ?? "", "IP_API_Address", "", json => (string?)json["query"] ?? "");
        Address = IPAddress.TryParse(receivedAddress, out _) ? receivedAddress : lastKnownAddress.Value;
        if (Address.Length > 0) lastKnownAddress.Value = Address;
    }
}
