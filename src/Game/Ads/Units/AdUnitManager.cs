using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Keeps an ad of one format ready. Its ad units are sorted by their minimum price, the highest first.</summary>
sealed class AdUnitManager
{
    readonly AdFormat format;
    readonly AdStrategy strategy;
    readonly int timeOut;
    readonly AdUnit[] units;
    /// <summary>Index of the unit that the waterfall loads next.</summary>
    int nextUnit;
    int failures;

    /// <param name="main">Used if no other unit has an ad.</param>
    public AdUnitManager(
        IAdNetwork network, AdFormat format, AdUnitConfig config, IReadOnlyList<AdUnitId> known, AdUnitId main, AdStrategy strategy, int timeOut)
    {
        (this.format, this.strategy, this.timeOut) = (format, strategy, timeOut);
        var unitIds = config.IsEnabled ? config.Priority.Select(name => known.FirstOrDefault(unit => unit.Name == name)?.Id) : [];
        units = [.. unitIds.OfType<string>().Append(main.Id).Distinct().Select(id => new AdUnit(network, format, id))];
    }

    public bool IsAvailable => units.Any(unit => unit.IsAvailable);

    /// <summary>Returns the ad with the highest revenue; if several are equal, the one with the highest minimum price.</summary>
    public AdUnit? FindBestAvailableAdUnit() => units.Where(unit => unit.IsAvailable).MaxBy(unit => unit.Revenue);

    public void RequestAd()
    {
        if (strategy == AdStrategy.Parallel)
        {
            foreach (var unit in units)
                if (!unit.IsLoading && !unit.IsAvailable) Load(unit);
            return;
        }
        // Without a timeout each unit is waited for.
        if (timeOut < 1 && units.Any(unit => unit.IsLoading || unit.IsAvailable)) return;
        var next = units[nextUnit];
        nextUnit = (nextUnit + 1) % units.Length;
        Load(next);
    }

    /// <summary>Starts the next waterfall at the highest price again.</summary>
    public void ResetCurrentAdFloorTier() => nextUnit = 0;

    public void OnLoaded(AdInfo ad)
    {
        CancelTimeouts();
        ResetCurrentAdFloorTier();
        failures = 0;
        Find(ad)?.Loaded(ad.Revenue);
    }

    /// <summary>Tries again after 2, 4, 8 seconds and so on.</summary>
    public void OnLoadFailed(AdInfo ad)
    {
        CancelTimeouts();
        Find(ad)?.LoadFailed();
        failures++;
        Game.Current.Scope.After(MathF.Pow(2, failures), RequestAd);
    }

    void Load(AdUnit unit) => unit.LoadAd(timeOut, () =>
    {
        Log.Info($"[Multiple AU] Timeout {format} - {unit.Id}");
        RequestAd();
    });

    /// <summary>Cancels all timeouts: any response shows that the network works, so the other units can take their time.</summary>
    void CancelTimeouts()
    {
        foreach (var unit in units) unit.StopTimeOut();
    }

    AdUnit? Find(AdInfo ad) => Array.Find(units, unit => unit.Id == ad.Unit);
}
