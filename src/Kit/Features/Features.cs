using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>All features, in the order in which home shows them. One that fails keeps no other from its turn.</summary>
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

    public IEnumerable<LevelGain> Gains => Ask(feature => feature.Gains.ToArray()).SelectMany(gains => gains);

    /// <summary>What giving up the present level would cost.</summary>
    public IEnumerable<Box> Losses => Ask(feature => feature.Loss);

    /// <summary>Who hides in a level that begins. Where several want to, they take turns.</summary>
    public ITileGuests? GuestsOf(int level) =>
        Ask(feature => feature.Guests is { AreComing: true } guests ? guests : null).ToArray() is { Length: > 0 } all
            ? all[level % all.Length] : null;

    /// <summary>How the music is played now; the first that has a say.</summary>
    public Arrangement? Music => Ask(feature => feature.Music).FirstOrDefault();

    /// <summary>Asks one feature after the other, as far as the answers are wanted. One that has none, or fails, is passed over.</summary>
    public IEnumerable<T> Ask<T>(Func<Feature, T?> question) where T : class
    {
        foreach (var feature in all)
            if (Guard.Try(feature, () => question(feature)) is { } answer) yield return answer;
    }

    public void OnLevelStart(int level)
    {
        foreach (var gain in Gains) gain.BeginLevel();
        Tell(feature => feature.OnLevelStart(level));
    }

    public void OnLevelEnd(LevelResult result) => Tell(feature => feature.OnLevelEnd(result));

    /// <summary>The player has come home; the visits of a run are counted from 0.</summary>
    public void OnHome(int visit) => Tell(feature => feature.OnHome(visit));

    void Tell(Action<Feature> call)
    {
        foreach (var feature in all) Guard.Try(feature, () => call(feature));
    }
}
