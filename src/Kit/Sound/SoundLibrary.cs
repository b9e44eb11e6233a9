namespace Trillium.Kit;

/// <summary>Every sound of the game by name, for any thread. An effect takes milliseconds when it is first asked for, and is kept. A piece of music
/// is worked out anew each time, for it takes as much memory as all effects together; that takes a second, so do it beside the game.</summary>
public sealed class SoundBook
{
    internal static readonly Score[] Scores =
    [
        Morning.Score, Glade.Score, Pond.Score, Snowfall.Score, Lanterns.Score,
        Workshop.Score, WindingRoad.Score, Picnic.Score,
    ];

    readonly Dictionary<string, Func<SoundVariants>> sounds = [];

    /// <summary>Holds the kit's own sounds and those that a room of the game brings along.</summary>
    public SoundBook(params IEnumerable<Sound> more)
    {
        Sound[] all = [.. SoundEffects.All, .. Scores, .. more];
        foreach (var sound in all.Concat(all.OfType<Score>().SelectMany(Arranged)))
        {
            var kept = new Lazy<SoundVariants>(sound.Render);
            foreach (var name in sound.AllNames) sounds.Add(name, () => sound is Score && !KeepsMusic ? sound.Render() : kept.Value);
        }
    }

    /// <summary>Music is kept like everything else, for many games at once.</summary>
    public bool KeepsMusic { get; init; }

    public IReadOnlyCollection<string> Names => sounds.Keys;

    /// <summary>A piece in all its colours, and in each of them for the last seconds, too.</summary>
    static IEnumerable<Score> Arranged(Score score)
    {
        var last = score.In(Arrangements.LastSeconds);
        return [last, .. Arrangements.All.SelectMany(colour => new[] { score.In(colour), last.In(colour) })];
    }

    /// <summary>The sound of that name, or null if there is none.</summary>
    public SoundVariants? Render(string name) => sounds.GetValueOrDefault(name)?.Invoke();

    /// <summary>Works out all short sounds, so that none is late when it is first heard. For a thread that has the time.</summary>
    public void RenderEffects()
    {
        foreach (var effect in SoundEffects.All) Render(effect.AllNames[0]);
    }
}
