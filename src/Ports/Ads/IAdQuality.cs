namespace Trillium.Ports;

/// <summary>Watches what shown ads do.</summary>
public interface IAdQuality
{
    void Initialise(string key, Action<bool> initialised);
    void SetUser(string id);
}
