using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Keeps an ad of one format ready. Its ad units stand in the order of their price floors, the dearest first.</summary>
sealed class AdUnitManager
{
    readonly AdFormat format;
    readonly AdStrategy strategy;
    readonly int timeOut;
    readonly AdUnit[] units;
    /// <summary>The unit that the waterfall loads next.</summary>
    int floor;
    int failures;

    /// <param name="main">The unit of last resort.</param>
    public AdUnitManager(
        IAdNetwork network, AdFormat format, AdUnitConfig config, IReadOnlyList<AdUnitId> known, AdUnitId main, AdStrategy strategy, int timeOut)
    {
        (this.format, this.strategy, this.timeOut) = (format, strategy, timeOut);
        var floors = config.IsEnabled ? config.Priority.Select(name => known.FirstOrDefault(unit => unit.Name == name)?.Id) : [];
        units = [.. floors.OfType<string>().Append(main.Id).Distinct().Select(id => new AdUnit(network, format, id))];
    }

    public bool IsAvailable => units.Any(unit => unit.IsAvailable);

    /// <summary>The ad that earns most; of equal ones that of the higher floor.</summary>
    public AdUnit? FindBestAvailableAdUnit() => units.Where(unit => unit.IsAvailable).MaxBy(unit => unit.Revenue);

    public void RequestAd()
    {
        if (strategy == AdStrategy.Parallel)
        {
            foreach (var unit in units)
                if (!unit.IsLoading && !unit.IsAvailable) Load(unit);
            return;
        }
        // Without a time-out each floor is waited for.
        if (timeOut < 1 && units.Any(unit => unit.IsLoading || unit.IsAvailable)) return;
        var next = units[floor];
        floor = (floor + 1) % units.Length;
        Load(next);
    }

    /// <summary>The next waterfall begins at the dearest floor again.</summary>
    public void ResetCurrentAdFloorTier() => floor = 0;

    public void OnLoaded(AdInfo ad)
    {
        Answered();
        ResetCurrentAdFloorTier();
        failures = 0;
        Find(ad)?.Loaded(ad.Revenue);
    }

    /// <summary>Tries again after 2, 4, 8 seconds and so on.</summary>
    public void OnLoadFailed(AdInfo ad)
    {
        Answered();
        Find(ad)?.LoadFailed();
        failures++;
        Game.Current.Scope.After(MathF.Pow(2, failures), RequestAd);
    }

    void Load(AdUnit unit) => unit.LoadAd(timeOut, () =>
    {
        Log.Info($"[Multiple AU] Timeout {format} - {unit.Id}");
        RequestAd();
    });

    /// <summary>Any answer shows that the network is awake: the others are waited for, too.</summary>
    void Answered()
    {
        foreach (var unit in units) unit.StopTimeOut();
    }

    AdUnit? Find(AdInfo ad) => Array.Find(units, unit => unit.Id == ad.Unit);
}
