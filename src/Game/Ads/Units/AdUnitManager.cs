using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Keeps an ad of one format ready. The settings order its ad units, normally from the highest minimum price down.</summary>
sealed class AdUnitManager
{
    readonly AdFormat format;
    readonly AdStrategy strategy;
    /// <summary>In seconds. Below 1, there is no timeout.</summary>
    readonly int timeout;
    readonly AdUnit[] units;
    /// <summary>Index of the unit that is asked next, if they are asked one after the other.</summary>
    int nextIndex;
    int failureCount;

    /// <param name="main">The unit that is always used. It is the last in the order.</param>
    public AdUnitManager(
        IAdNetwork network, AdFormat format, AdUnitConfig config, IReadOnlyList<AdUnitId> extraUnits, AdUnitId main, AdStrategy strategy, int timeout)
    {
        (this.format, this.strategy, this.timeout) = (format, strategy, timeout);
        var unitIds = config.IsEnabled ? config.Priority.Select(name => extraUnits.FirstOrDefault(unit => unit.Name == name)?.Id) : [];
        units = [.. unitIds.OfType<string>().Append(main.Id).Distinct().Select(id => new AdUnit(network, format, id))];
    }

    public bool IsAvailable => units.Any(unit => unit.IsAvailable);

    /// <summary>Returns the unit whose ad earns most, or null if no unit has an ad.</summary>
    public AdUnit? FindBestAvailableAdUnit() => units.Where(unit => unit.IsAvailable).MaxBy(unit => unit.Revenue);

    public void RequestAd()
    {
        if (strategy == AdStrategy.Parallel)
        {
            foreach (var unit in units)
                if (!unit.IsLoading && !unit.IsAvailable) Load(unit);
            return;
        }
        // Without a timeout, the next unit is not asked before the current one has failed.
        if (timeout < 1 && units.Any(unit => unit.IsLoading || unit.IsAvailable)) return;
        var next = units[nextIndex];
        nextIndex = (nextIndex + 1) % units.Length;
        Load(next);
    }

    /// <summary>Makes the next request begin with the first ad unit again.</summary>
    public void ResetCurrentAdFloorTier() => nextIndex = 0;

    public void OnLoaded(AdInfo ad)
    {
        CancelTimeouts();
        ResetCurrentAdFloorTier();
        failureCount = 0;
        Find(ad)?.Loaded(ad.Revenue);
    }

    /// <summary>Calls <see cref="RequestAd"/> after a delay that doubles with each failure.</summary>
    public void OnLoadFailed(AdInfo ad)
    {
        CancelTimeouts();
        Find(ad)?.LoadFailed();
        failureCount++;
        Game.Current.Scope.After(MathF.Pow(2, failureCount), RequestAd);
    }

    void Load(AdUnit unit) => unit.LoadAd(timeout, () =>
    {
        Log.Info($"[Multiple AU] Timeout {format} - {unit.Id}");
        RequestAd();
    });

    /// <summary>A response of any unit shows that the network works, so the other units need no timeout.</summary>
    void CancelTimeouts()
    {
        foreach (var unit in units) unit.CancelTimeout();
    }

    AdUnit? Find(AdInfo ad) => Array.Find(units, unit => unit.Id == ad.UnitId);
}
