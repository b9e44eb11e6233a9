namespace Trillium.Ports;

public sealed class NoAttribution : IAttribution
{
    public bool Start(string key, string appId) => false;
    public string DeviceId => "";
    public void Log(string name, IReadOnlyDictionary<string, string> parameters) { }
    public void LogAdRevenue(AdInfo ad) { }
    public event Action<IReadOnlyDictionary<string, string>>? Converted { add { } remove { } }
}
