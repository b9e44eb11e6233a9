using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Every sound of the game by name. Each is worked out when it is first asked for, from any thread, and then kept: an effect takes
/// milliseconds, a piece of music most of a second, so ask for that ahead of time and not on the main thread.</summary>
public sealed class SoundBook
{
    readonly Dictionary<string, Lazy<SoundClip>> clips = [];

    /// <summary>Holds the kit's own sounds and those that a room of the game brings along.</summary>
    public SoundBook(params IEnumerable<Sound> more)
    {
        foreach (var sound in (Sound[])[.. SoundEffects.All, Morning.Score, Glade.Score, Snowfall.Score, Lanterns.Score, .. more])
        {
            var clip = new Lazy<SoundClip>(sound.Render);
            foreach (var name in sound.AllNames) clips.Add(name, clip);
        }
    }

    public IReadOnlyCollection<string> Names => clips.Keys;

    /// <summary>The sound of that name, or null if there is none.</summary>
    public SoundClip? Render(string name) => clips.GetValueOrDefault(name)?.Value;

    /// <summary>Works out all short sounds, so that none is late when it is first heard. For a thread that has the time.</summary>
    public void RenderEffects()
    {
        foreach (var effect in SoundEffects.All) Render(effect.AllNames[0]);
    }
}
