namespace Trillium.Ports;

/// <summary>Monitors the ads that are shown.</summary>
public interface IAdQuality
{
    void Initialise(string key, Action<bool> onInitialised);
    void SetUser(string id);
}
