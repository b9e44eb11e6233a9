using System.Net;
using System.Text.Json;
using System.Text.Json.Nodes;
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
        Address = Read(answer) ?? lastKnown.Value;
        if (Address.Length > 0) lastKnown.Value = Address;
    }

    /// <summary>The address in the service's answer; null when that holds none, as an error page does.</summary>
    static string? Read(string? answer)
    {
        try
        {
            var address = answer is null ? null : JsonNode.Parse(answer)?["query"]?.GetValue<string>();
            return IPAddress.TryParse(address, out _) ? address : null;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return null;
        }
    }
}
