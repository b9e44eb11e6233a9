using System.Net;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tracking;

/// <summary>Finds out the player's public address, where the settings name a service that tells it. By default they name none,
/// and who wants no notes is not looked for.</summary>
public sealed class IPDetector
{
    static readonly Stored<string> lastKnown = new("current_ip", "", Fate.Device);

    public static IPDetector I => Game.Current.Get(() => new IPDetector());

    /// <summary>Empty while it is not known.</summary>
    public string Address { get; private set; } = "";

    public void RequestIP()
    {
        var (service, key) = (FirebaseRemoteConfigMgr.IPApiAddress, FirebaseRemoteConfigMgr.IPApiKey);
        if (service.Length == 0 || key.Length == 0 || IConsent.ForbidsNotes) return;
        Game.Current.Find<IWeb>()?.Get($"{service}/json?key={Uri.EscapeDataString(key)}", Take);
    }

    void Take(string? answer)
    {
        // An error page holds none.
        var found = ConfigLoader.Load(answer ?? "", "", told => (string?)told["query"] ?? "");
        Address = IPAddress.TryParse(found, out _) ? found : lastKnown.Value;
        if (Address.Length > 0) lastKnown.Value = Address;
    }
}
