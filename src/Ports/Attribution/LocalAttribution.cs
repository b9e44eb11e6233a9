namespace Trillium.Ports;

/// <summary>Nobody here is told how the player fares: what would be reported is noted beside all else. Which campaign has brought them stands in a
/// file, if any has.</summary>
public sealed class LocalAttribution(IAnalytics notes, CampaignFile campaign) : IAttribution
{
    static readonly (string, object?) recipient = ("for", "attribution");

    public string DeviceId => "";

    public event Action<IReadOnlyDictionary<string, string>>? Converted;

    public bool Start(string key, string appId)
    {
        if (campaign.Values.Count > 0) Port.Answer(() => Converted?.Invoke(campaign.Values));
        return false;
    }

    public void Log(string name, IReadOnlyDictionary<string, string> parameters) =>
        notes.Log(name, [recipient, .. parameters.Select(each => (each.Key, (object?)each.Value))]);

    public void LogAdRevenue(AdFormat format, AdInfo ad) =>
        notes.Log("ad_revenue", recipient, ("ad_type", $"{format}"), ("ad_unit", ad.Unit), ("placement", ad.Placement), ("value", ad.Revenue));
}
