using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Plays sounds by name. A name nobody knows is silence and one line in the log.</summary>
public sealed class Sounds(Mixer mixer, Func<string, SoundClip?> find)
{
    readonly Dictionary<string, SoundClip?> clips = [];

    public static Sounds I => Player.Current.Get(() => new Sounds(new Mixer(), static _ => null));

    public Mixer Mixer { get; } = mixer;

    public SoundClip? Find(string name)
    {
        if (clips.TryGetValue(name, out var known)) return known;
        if (find(name) is not { } clip)
        {
            Log.Warn($"There is no sound \"{name}\"");
            clips.Add(name, null);
            return null;
        }
        clips.Add(name, clip);
        return clip;
    }

    public Voice? Play(string name, float volume = 1, float pitch = 1, bool loop = false) =>
        Find(name) is { } clip ? Mixer.Play(clip, Mixer.Effects, volume, pitch, loop) : null;
}
