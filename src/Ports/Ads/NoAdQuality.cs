namespace Trillium.Ports;

public sealed class NoAdQuality : IAdQuality
{
    public void Initialise(string key, Action<bool> initialised) => Port.Answer(initialised, true);
    public void SetUser(string id) { }
}
