namespace Trillium.Ports;

/// <summary>Reports how ads behave, for example how long they are shown and whether they are closed early.</summary>
public interface IAdQuality
{
    void Initialise(string key, Action<bool> onInitialised);
    void SetUser(string id);
}
