using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Plays sounds by name. An unknown name is silent and logged once.</summary>
public sealed class Sounds : Node
{
    /// <summary>When a sound starts that makes the music quieter, an earlier one of this kind fades out in this many seconds.</summary>
    const double DuckingSoundFadeTime = 0.35;

    /// <summary>Volume of the softest strike.</summary>
    const float MinStrikeVolume = 0.6f;

    /// <summary>Finds no sound, for a game without sounds. Missing sounds are not logged then.</summary>
    static readonly Func<string, SoundVariants?> renderNothing = _ => null;

    readonly Func<string, SoundVariants?> render;
    readonly Dictionary<string, SoundVariants?> loadedSounds = [];
    readonly HashSet<string> loadingNames = [];
    readonly Dictionary<string, (int PlayCount, double Time)> playsByName = [];
    readonly Bus effectsBus;
    Voice? duckingVoice;

    /// <param name="render">Renders the sound with this name, or returns null if there is none. Called on several threads.</param>
    public Sounds(Mixer mixer, Func<string, SoundVariants?> render) : this(mixer, render, mixer.Effects) { }

    Sounds(Mixer mixer, Func<string, SoundVariants?> render, Bus effectsBus)
    {
        this.render = render;
        this.effectsBus = effectsBus;
        Mixer = mixer;
        Music = new(this);
    }

    public static Sounds I => Game.Current.Get(() => new Sounds(new Mixer(), renderNothing));

    public Mixer Mixer { get; }
    public MusicPlayer Music { get; }

    /// <summary>Creates an instance with the same sounds and volume, for a game instance that runs while this one is suspended.</summary>
    public Sounds CreateIndependent() => new(Mixer, render, new() { Volume = effectsBus.Volume, Muted = effectsBus.Muted });

    /// <summary>Returns the sound, rendering it first if necessary: fast enough for effects, but not for music.</summary>
    public SoundVariants? GetOrRender(string name) => loadedSounds.TryGetValue(name, out var sound) ? sound : Cache(name, render(name));

    /// <summary>Returns the sound. If it is not rendered yet, returns null and renders it in the background.</summary>
    public SoundVariants? Prepare(string name)
    {
        if (loadedSounds.TryGetValue(name, out var sound)) return sound;
        var game = Game;
        if (loadingNames.Add(name))
        {
            Task.Run(() =>
            {
                var rendered = render(name);
                game.Post(() =>
                {
                    loadingNames.Remove(name);
                    Cache(name, rendered);
                });
            });
        }
        return null;
    }

    /// <summary>Removes a rendered sound, so that its memory can be released.</summary>
    internal void Unload(string name) => loadedSounds.Remove(name);

    /// <param name="step">Number of steps to raise the sound on the <see cref="EffectScale"/>, limited by its
    /// <see cref="SoundEffect.PitchCount"/>.</param>
    /// <returns>Null if the sound does not exist or was played too recently.</returns>
    public Voice? Play(string name, float volume = 1, int step = 0, bool loop = false)
    {
        if (GetOrRender(name) is not { } sound) return null;
        var (playCount, lastTime) = playsByName.GetValueOrDefault(name, (0, double.NegativeInfinity));
        var now = Game.Clock.Real;
        if (now - lastTime < sound.MinInterval) return null;
        playsByName[name] = (playCount + 1, now);
        var voice = Mixer.Play(sound.Take(playCount, step), effectsBus, volume, loop: loop);
        if (sound.DuckTime == 0) return voice;
        duckingVoice?.Stop(DuckingSoundFadeTime);
        duckingVoice = voice;
        if (!effectsBus.Muted) Music.Duck(sound.DuckTime);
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
        if (sound is null && render != renderNothing && !loadedSounds.ContainsKey(name)) Log.Error($"Unknown sound \"{name}\"");
        return loadedSounds[name] = sound;
    }
}
