using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Plays sounds by name. A name nobody knows is silence and one line in the log.</summary>
public sealed class Sounds : Node
{
    readonly Func<string, SoundClip?> find;
    readonly Dictionary<string, SoundClip?> clips = [];
    readonly HashSet<string> underWay = [];
    readonly Bus effects;

    /// <param name="find">Makes the sound of a name, or answers null. It is called from several threads.</param>
    public Sounds(Mixer mixer, Func<string, SoundClip?> find) : this(mixer, find, mixer.Effects) { }

    Sounds(Mixer mixer, Func<string, SoundClip?> find, Bus effects)
    {
        this.find = find;
        this.effects = effects;
        Mixer = mixer;
        Music = new(this);
    }

    public static Sounds I => Game.Current.Get(() => new Sounds(new Mixer(), _ => null));

    public Mixer Mixer { get; }
    public Jukebox Music { get; }

    /// <summary>The same sounds for a guest of the game: heard while those of the game are paused, as loud as they were.</summary>
    public Sounds ForGuest() => new(Mixer, find, new() { Volume = effects.Volume, Muted = effects.Muted });

    /// <summary>Made at once if it is not there yet, which is only fit for short sounds.</summary>
    public SoundClip? Find(string name) => clips.TryGetValue(name, out var known) ? known : Keep(name, find(name));

    /// <summary>Null while it is not there yet; then it is made beside the game.</summary>
    public SoundClip? Prepare(string name)
    {
        if (clips.TryGetValue(name, out var known)) return known;
        var game = Game;
        if (underWay.Add(name))
        {
            Task.Run(() =>
            {
                var clip = find(name);
                game.Post(() => Keep(name, clip));
            });
        }
        return null;
    }

    public Voice? Play(string name, float volume = 1, float pitch = 1, bool loop = false) =>
        Find(name) is { } clip ? Mixer.Play(clip, effects, volume, pitch, loop) : null;

    protected override void OnFrame()
    {
        Mixer.Advance(Game.Clock.RealDelta);
        Music.Follow();
    }

    SoundClip? Keep(string name, SoundClip? clip)
    {
        if (clip is null && !clips.ContainsKey(name)) Log.Warn($"There is no sound \"{name}\"");
        return clips[name] = clip;
    }
}
