using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A remote configuration: <c>new Settings { ["key"] = "value" }</c>.</summary>
sealed class Settings : Dictionary<string, string>, IRemoteConfiguration
{
    public void Fetch(Action<bool> fetched) => Game.Current.Post(() => fetched(true));
    public string? Get(string key) => this.GetValueOrDefault(key);
}
