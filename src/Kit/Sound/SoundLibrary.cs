namespace Trillium.Kit;

/// <summary>Generates (synthesizes) the game's sounds by name, on any thread. Music is not cached by default, because it needs much memory.</summary>
public sealed class SoundLibrary
{
    internal static readonly Score[] Scores =
    [
        Morning.Score, Glade.Score, Pond.Score, Snowfall.Score, Lanterns.Score,
        Workshop.Score, WindingRoad.Score, Picnic.Score,
    ];

    readonly Dictionary<string, Func<SoundVariants>> renderersByName = [];

    /// <summary>Creates a library of the kit's sounds and of those in <paramref name="otherSounds"/>.</summary>
    public SoundLibrary(params IEnumerable<Sound> otherSounds)
    {
        Sound[] baseSounds = [.. SoundEffects.All, .. Scores, .. otherSounds];
        foreach (var sound in baseSounds.Concat(baseSounds.OfType<Score>().SelectMany(score => Arrangements.All.Select(score.Arrange))))
        {
            var rendered = new Lazy<SoundVariants>(sound.Render);
            foreach (var name in sound.AllNames) renderersByName.Add(name, () => sound is Score && !CachesMusic ? sound.Render() : rendered.Value);
        }
    }

    /// <summary>Whether music is cached, too. Useful when many games run in one process.</summary>
    public bool CachesMusic { get; init; }

    public IReadOnlyCollection<string> Names => renderersByName.Keys;

    /// <summary>Returns the sound with this name, or null if there is none.</summary>
    public SoundVariants? Render(string name) => renderersByName.GetValueOrDefault(name)?.Invoke();

    /// <summary>Renders the most common effects in advance, so that none is late. Call it on a background thread.</summary>
    public void RenderCommonEffects()
    {
        foreach (var effect in SoundEffects.Common) Render(effect.AllNames[0]);
    }
}
