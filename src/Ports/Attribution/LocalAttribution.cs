namespace Trillium.Ports;

/// <summary>Writes reports to the local analytics instead of sending them. The campaign comes from a file, if there is one.</summary>
public sealed class LocalAttribution(IAnalytics analytics, CampaignFile campaignFile) : IAttribution
{
    /// <summary>Marks events that are meant for the attribution service.</summary>
    static readonly (string, object?) recipient = ("for", "attribution");

    public string DeviceId => "";

    public event Action<IReadOnlyDictionary<string, string>>? CampaignDetermined;

    public bool Start(string key, string appId)
    {
        if (campaignFile.Values.Count > 0) Callback.Post(() => CampaignDetermined?.Invoke(campaignFile.Values));
        return false;
    }

    public void Log(string name, IReadOnlyDictionary<string, string> parameters) =>
        analytics.Log(name, [recipient, .. parameters.Select(each => (each.Key, (object?)each.Value))]);

    public void LogAdRevenue(AdFormat format, AdInfo ad) =>
        analytics.Log("ad_revenue", recipient, ("ad_type", $"{format}"), ("ad_unit", ad.UnitId), ("placement", ad.Placement), ("value", ad.Revenue));
}
