using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>An ad network that does what a test wants, and writes down what it was asked for.</summary>
sealed class ScriptedNetwork : IAdNetwork
{
    readonly HashSet<string> ready = [];

    public event Action<AdFormat, AdEvent, AdInfo>? Happened;

    /// <summary>Each load: when, and of which ad unit.</summary>
    public List<(double Time, string Unit)> Loads { get; } = [];
    public List<(string Unit, string Placement)> Shows { get; } = [];

    public Dictionary<string, string> Parameters { get; } = [];

    public bool HasBanner { get; private set; }

    /// <summary>What each load of a unit is worth. Null fails, and units that are missing never answer.</summary>
    public Dictionary<string, double?> Revenues { get; init; } = [];

    /// <summary>What follows when an ad is shown.</summary>
    public AdEvent[] Show { get; set; } = [AdEvent.Displayed, AdEvent.RevenuePaid, AdEvent.RewardReceived, AdEvent.Hidden];

    public string Country => "DE";

    public void Initialise(string key, Action initialised) => Game.Current.Post(initialised);

    public void Load(AdFormat format, string unit)
    {
        Loads.Add((Math.Round(Game.Current.Clock.Game), unit));
        if (!Revenues.TryGetValue(unit, out var revenue)) return;
        if (revenue is not null) ready.Add(unit);
        Tell(format, revenue is null ? AdEvent.LoadFailed : AdEvent.Loaded, unit);
    }

    public bool IsReady(AdFormat format, string unit) => ready.Contains(unit);

    void IAdNetwork.Show(AdFormat format, string unit, string placement)
    {
        Shows.Add((unit, placement));
        ready.Remove(unit);
        foreach (var what in Show) Tell(format, what, unit, placement);
    }

    public void Tell(AdFormat format, AdEvent what, string unit, string placement = "") => Game.Current.Post(() =>
        Happened?.Invoke(format, what, new(unit) { Revenue = Revenues.GetValueOrDefault(unit) ?? 0, Placement = placement }));

    public void SetUser(string id) { }
    public void SetParameter(string key, string value, string? unit = null) => Parameters[key] = value;
    public void ShowBanner(bool isShown) => HasBanner = isShown;
}
