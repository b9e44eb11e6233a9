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

    public IEnumerable<LevelGain> Gains => all.SelectMany(feature => feature.Gains);

    /// <summary>What giving up the present level would cost.</summary>
    public IEnumerable<Box> Losses => all.Select(feature => feature.Loss).OfType<Box>();

    /// <summary>Who hides in the coming level.</summary>
    public ITileGuests? Guests => all.Select(feature => feature.Guests).FirstOrDefault(guests => guests is { AreComing: true });

    /// <summary>How the music is played now; the first that has a say.</summary>
    public Arrangement? Music => all.Select(feature => feature.Music).FirstOrDefault(arrangement => arrangement is not null);

    public void OnLevelStart(int level)
    {
        foreach (var gain in Gains) gain.BeginLevel();
        Tell(feature => feature.OnLevelStart(level));
    }

    public void OnLevelEnd(LevelResult result) => Tell(feature => feature.OnLevelEnd(result));

    void Tell(Action<Feature> call)
    {
        foreach (var feature in all)
        {
            try
            {
                call(feature);
            }
            catch (Exception error)
            {
                Log.Error($"{feature.GetType().Name} failed: {error}");
            }
        }
    }
}
