using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>All features, in the order of their buttons on the home screen.</summary>
public sealed class Features
{
    readonly List<Feature> all = [];

    public static Features I => Game.Current.Get(() => new Features());

    public IReadOnlyList<Feature> All => all;

    public T Add<T>(T feature) where T : Feature
    {
        all.Add(feature);
        return feature;
    }

    public T Get<T>() where T : Feature => all.OfType<T>().First();

    public IEnumerable<LevelGain> LevelGains => Collect(feature => feature.LevelGains.ToArray()).SelectMany(gains => gains);

    /// <summary>Coins that the player owns, but that features have yet to show.</summary>
    public int CoinsToShow => all.Sum(feature => SafeCall.Try(feature, () => feature.CoinsToShow));

    /// <summary>Pictures of what the player would lose by giving up the current level.</summary>
    public IEnumerable<Box> GiveUpCosts => Collect(feature => feature.GiveUpCost);

    /// <summary>Returns the guests, such as ladybirds, that hide in the tiles of a level. Features with guests take turns from level to
    /// level.</summary>
    /// <param name="isSaved">Whether the player continues a saved level, in which guests are already hidden.</param>
    /// <param name="id">The <see cref="ITileGuests.Id"/> of the only guests to consider; null for all.</param>
    public ITileGuests? FindGuests(int level, bool isSaved = false, string? id = null) =>
        Collect(feature => feature.Guests is { } guests && (isSaved ? guests.AreInSavedLevel : guests.AreInNextLevel)
            && (id is null || guests.Id == id) ? guests : null)
            .ToArray() is { Length: > 0 } candidates ? candidates[level % candidates.Length] : null;

    /// <summary>The first <see cref="Feature.ReasonToGoHome"/>; null if there is none.</summary>
    public string? ReasonToGoHome => Collect(feature => feature.ReasonToGoHome).FirstOrDefault();

    /// <summary>Arrangement in which the music is played now, from the first feature that provides one. Null for the usual one.</summary>
    public Arrangement? Music => Collect(feature => feature.Music).FirstOrDefault();

    /// <summary>Calls the selector for each feature. Skips those for which it returns null or throws an exception.</summary>
    public IEnumerable<T> Collect<T>(Func<Feature, T?> selector) where T : class
    {
        foreach (var feature in all)
            if (SafeCall.Try(feature, () => selector(feature)) is { } value) yield return value;
    }

    public void OnLevelStart(int level)
    {
        foreach (var gain in LevelGains) gain.BeginLevel();
        NotifyAll(feature => feature.OnLevelStart(level));
    }

    public void OnLevelEnd(LevelResult result) => NotifyAll(feature => feature.OnLevelEnd(result));

    public void OnHomeOpened(int visit) => NotifyAll(feature => feature.OnHomeOpened(visit));

    void NotifyAll(Action<Feature> call)
    {
        foreach (var feature in all) SafeCall.Try(feature, () => call(feature));
    }
}
