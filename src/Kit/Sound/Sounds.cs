using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Plays sounds by name. An unknown name is silent and logged once.</summary>
public sealed class Sounds : Node
{
    /// <summary>Time in seconds in which a sound that ducks the music fades out when another one starts.</summary>
    const double DuckingSoundFadeTime = 0.35;

    /// <summary>Volume of the softest strike.</summary>
    const float MinStrikeVolume = 0.6f;

    /// <summary>Used in a game without sounds: logs no warnings.</summary>
    static readonly Func<string, SoundVariants?> silence = _ => null;

    readonly Func<string, SoundVariants?> find;
    readonly Dictionary<string, SoundVariants?> loaded = [];
    readonly HashSet<string> loading = [];
    readonly Dictionary<string, (int Number, double Time)> played = [];
    readonly Bus effects;
    Voice? duckingVoice;

    /// <param name="find">Renders the sound with this name, or returns null if there is none. Called on several threads.</param>
    public Sounds(Mixer mixer, Func<string, SoundVariants?> find) : this(mixer, find, mixer.Effects) { }

    Sounds(Mixer mixer, Func<string, SoundVariants?> find, Bus effects)
    {
        this.find = find;
        this.effects = effects;
        Mixer = mixer;
        Music = new(this);
    }

    public static Sounds I => Game.Current.Get(() => new Sounds(new Mixer(), silence));

    public Mixer Mixer { get; }
    public MusicPlayer Music { get; }

    /// <summary>Creates a player of the same sounds with the same volume, which is not paused with this one.</summary>
    public Sounds CreateIndependent() => new(Mixer, find, new() { Volume = effects.Volume, Muted = effects.Muted });

    /// <summary>Renders the sound now if necessary, which is fast enough for effects only.</summary>
    public SoundVariants? Find(string name) => loaded.TryGetValue(name, out var sound) ? sound : Cache(name, find(name));

    /// <summary>Returns the sound, or null while it is being rendered in the background.</summary>
    public SoundVariants? Prepare(string name)
    {
        if (loaded.TryGetValue(name, out var sound)) return sound;
        var game = Game;
        if (loading.Add(name))
        {
            Task.Run(() =>
            {
                var rendered = find(name);
                game.Post(() =>
                {
                    loading.Remove(name);
                    Cache(name, rendered);
                });
            });
        }
        return null;
    }

    /// <summary>Releases the memory of a sound. It is rendered again when needed.</summary>
    internal void Unload(string name) => loaded.Remove(name);

    /// <param name="step">Number of steps up the scale, for sounds that follow each other.</param>
    /// <returns>Null if the sound does not exist or was played too recently.</returns>
    public Voice? Play(string name, float volume = 1, int step = 0, bool loop = false)
    {
        if (Find(name) is not { } sound) return null;
        var (number, last) = played.GetValueOrDefault(name, (0, double.NegativeInfinity));
        var now = Game.Clock.Real;
        if (now - last < sound.MinInterval) return null;
        played[name] = (number + 1, now);
        var voice = Mixer.Play(sound.Take(number, step), effects, volume, loop: loop);
        if (sound.DuckTime == 0) return voice;
        duckingVoice?.Stop(DuckingSoundFadeTime);
        duckingVoice = voice;
        if (!effects.Muted) Music.Duck(sound.DuckTime);
        return voice;
    }

    /// <summary>Plays the sound of a hit, with a strength from 0 to 1. Stronger hits are louder and brighter.</summary>
    public Voice? Strike(string name, float strength)
    {
        strength = Math.Clamp(strength, 0, 1);
        return Play(name, float.Lerp(MinStrikeVolume, 1, strength), (int)(strength * SoundEffect.StrikeLevels.Length));
    }

    protected override void OnFrame()
    {
        Mixer.Advance(Game.Clock.RealDelta);
        Music.Update(Game.Clock.RealDelta);
    }

    protected override void OnDestroy() => Music.FadeOut();

    SoundVariants? Cache(string name, SoundVariants? sound)
    {
        if (sound is null && find != silence && !loaded.ContainsKey(name)) Log.Warn($"Unknown sound \"{name}\"");
        return loaded[name] = sound;
    }
}
