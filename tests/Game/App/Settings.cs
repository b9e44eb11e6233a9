using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A remote configuration with values set by the test: <c>new Settings { ["key"] = "value" }</c>.</summary>
sealed class Settings : Dictionary<string, string>, IRemoteConfiguration
{
    public void Fetch(Action<bool> onFetched) => Game.Current.Post(() => onFetched(true));
    public string? Get(string key) => this.GetValueOrDefault(key);
}
