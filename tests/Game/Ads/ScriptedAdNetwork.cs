using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>An ad network that sends the events that a test has chosen, and records all calls.</summary>
sealed class ScriptedAdNetwork : IAdNetwork
{
    readonly HashSet<string> ready = [];

    public event Action<AdFormat, AdEvent, AdInfo>? AdEventRaised;

    /// <summary>The time in seconds and the ad unit of each load.</summary>
    public List<(double Time, string Unit)> Loads { get; } = [];
    public List<(string Unit, string Placement)> Shows { get; } = [];

    public Dictionary<string, string> Parameters { get; } = [];

    public bool HasBanner { get; private set; }

    /// <summary>The revenue of each ad unit. A load fails if it is null, and gets no answer if the unit is missing.</summary>
    public Dictionary<string, double?> Revenues { get; init; } = [];

    /// <summary>The events that are sent when an ad is shown.</summary>
    public AdEvent[] ShowEvents { get; set; } = [AdEvent.Displayed, AdEvent.RevenuePaid, AdEvent.RewardReceived, AdEvent.Hidden];

    public string Country => "DE";

    public void Initialise(string key, Action initialised) => Game.Current.Post(initialised);

    public void Load(AdFormat format, string unit)
    {
        Loads.Add((Math.Round(Game.Current.Clock.Game), unit));
        if (!Revenues.TryGetValue(unit, out var revenue)) return;
        if (revenue is not null) ready.Add(unit);
        Send(format, revenue is null ? AdEvent.LoadFailed : AdEvent.Loaded, unit);
    }

    public bool IsReady(AdFormat format, string unit) => ready.Contains(unit);

    void IAdNetwork.Show(AdFormat format, string unit, string placement)
    {
        Shows.Add((unit, placement));
        ready.Remove(unit);
        foreach (var adEvent in ShowEvents) Send(format, adEvent, unit, placement);
    }

    public void Send(AdFormat format, AdEvent adEvent, string unit, string placement = "") => Game.Current.Post(() =>
        AdEventRaised?.Invoke(format, adEvent, new(unit) { Revenue = Revenues.GetValueOrDefault(unit) ?? 0, Placement = placement }));

    public void SetUser(string id) { }
    public void SetParameter(string key, string value, string? unit = null) => Parameters[key] = value;
    public void ShowBanner(bool isShown) => HasBanner = isShown;
}
