using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A simulated ad network. Raises the events that a test has chosen, and records the requests for ads.</summary>
sealed class ScriptedAdNetwork : IAdNetwork
{
    readonly HashSet<string> readyUnits = [];

    public event Action<AdFormat, AdEvent, AdInfo>? AdEventRaised;

    /// <summary>The ad units that were asked to load an ad, with the game time in seconds.</summary>
    public List<(double Time, string Unit)> Loads { get; } = [];
    public List<(string Unit, string Placement)> ShowRequests { get; } = [];

    public Dictionary<string, string> Parameters { get; } = [];

    public bool HasBanner { get; private set; }

    /// <summary>The revenue of the ad in each ad unit. Loading fails if the revenue is null, and gets no response if the unit is missing
    /// here.</summary>
    public Dictionary<string, double?> Revenues { get; init; } = [];

    /// <summary>The events that are raised when an ad is shown.</summary>
    public AdEvent[] ShowEvents { get; set; } = [AdEvent.Displayed, AdEvent.RevenuePaid, AdEvent.RewardReceived, AdEvent.Hidden];

    public string Country => "DE";

    public void Initialise(string key, Action onInitialised) => Game.Current.Post(onInitialised);

    public void Load(AdFormat format, string unit)
    {
        Loads.Add((Math.Round(Game.Current.Clock.Game), unit));
        if (!Revenues.TryGetValue(unit, out var revenue)) return;
        if (revenue is not null) readyUnits.Add(unit);
        RaiseEvent(format, revenue is null ? AdEvent.LoadFailed : AdEvent.Loaded, unit);
    }

    public bool IsReady(AdFormat format, string unit) => readyUnits.Contains(unit);

    void IAdNetwork.Show(AdFormat format, string unit, string placement)
    {
        ShowRequests.Add((unit, placement));
        readyUnits.Remove(unit);
        foreach (var adEvent in ShowEvents) RaiseEvent(format, adEvent, unit, placement);
    }

    public void RaiseEvent(AdFormat format, AdEvent adEvent, string unit, string placement = "") => Game.Current.Post(() =>
        AdEventRaised?.Invoke(format, adEvent, new(unit) { Revenue = Revenues.GetValueOrDefault(unit) ?? 0, Placement = placement }));

    public void SetUser(string id) { }
    public void SetParameter(string key, string value, string? unit = null) => Parameters[key] = value;
    public void ShowBanner(bool isShown) => HasBanner = isShown;
}
