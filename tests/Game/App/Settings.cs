using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A remote configuration that sets one key.</summary>
sealed class Settings(string key, string value) : IRemoteConfiguration
{
    public void Fetch(Action<bool> fetched) => Game.Current.Post(() => fetched(true));
    public string? Get(string asked) => asked == key ? value : null;
}
