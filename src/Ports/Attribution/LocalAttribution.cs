namespace Trillium.Ports;

/// <summary>Nobody here advertises the game, so nobody is told: what would be reported is noted beside all else.</summary>
public sealed class LocalAttribution(IAnalytics notes) : IAttribution
{
    static readonly (string, object?) recipient = ("for", "attribution");

    public string DeviceId => "";

    public bool Start(string key, string appId) => false;

    public void Log(string name, IReadOnlyDictionary<string, string> parameters) =>
        notes.Log(name, [recipient, .. parameters.Select(each => (each.Key, (object?)each.Value))]);

    public void LogAdRevenue(AdFormat format, AdInfo ad) =>
        notes.Log("ad_revenue", recipient, ("ad_type", $"{format}"), ("ad_unit", ad.Unit), ("placement", ad.Placement), ("value", ad.Revenue));

    public event Action<IReadOnlyDictionary<string, string>>? Converted { add { } remove { } }
}
