using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Plays sounds by name. A name nobody knows is silence and one line in the log.</summary>
public sealed class Sounds : Node
{
    /// <summary>A solo that is followed by another has gone when that comes to its melody.</summary>
    const double SoloFade = 0.35;

    /// <summary>The volume of the lightest blow that is worth a sound.</summary>
    const float LightestBlow = 0.6f;

    /// <summary>Of a game that was given no sounds, and misses none.</summary>
    static readonly Func<string, SoundVariants?> silence = _ => null;

    readonly Func<string, SoundVariants?> find;
    readonly Dictionary<string, SoundVariants?> known = [];
    readonly HashSet<string> underWay = [];
    readonly Dictionary<string, (int Number, double Time)> played = [];
    readonly Bus effects;
    Voice? solo;

    /// <param name="find">Makes the sound of a name, or answers null. It is called from several threads.</param>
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
    public Jukebox Music { get; }

    /// <summary>The same sounds for a guest of the game: heard while those of the game are paused, as loud as they were.</summary>
    public Sounds ForGuest() => new(Mixer, find, new() { Volume = effects.Volume, Muted = effects.Muted });

    /// <summary>Made at once if it is not there yet, which is only fit for short sounds.</summary>
    public SoundVariants? Find(string name) => known.TryGetValue(name, out var sound) ? sound : Keep(name, find(name));

    /// <summary>Null while it is not there yet; then it is made beside the game.</summary>
    public SoundVariants? Prepare(string name)
    {
        if (known.TryGetValue(name, out var sound)) return sound;
        var game = Game;
        if (underWay.Add(name))
        {
            Task.Run(() =>
            {
                var made = find(name);
                game.Post(() =>
                {
                    underWay.Remove(name);
                    Keep(name, made);
                });
            });
        }
        return null;
    }

    /// <summary>Gives back the memory of a sound. It is made anew when it is wanted again.</summary>
    internal void Forget(string name) => known.Remove(name);

    /// <param name="step">How many steps of the scale the sound has climbed, for those that follow each other.</param>
    /// <returns>Null if the name has no sound, or too many of its sounds would follow each other.</returns>
    public Voice? Play(string name, float volume = 1, int step = 0, bool loop = false)
    {
        if (Find(name) is not { } sound) return null;
        var (number, last) = played.GetValueOrDefault(name, (0, double.NegativeInfinity));
        var now = Game.Clock.Real;
        if (now - last < sound.Gap) return null;
        played[name] = (number + 1, now);
        var voice = Mixer.Play(sound.Take(number, step), effects, volume, loop: loop);
        if (sound.Solo == 0) return voice;
        solo?.Stop(SoloFade);
        solo = voice;
        if (!effects.Muted) Music.StepBack(sound.Solo);
        return voice;
    }

    /// <summary>Something is hit, from just audible (0) to as hard as can be (1): the harder, the louder and brighter it sounds.</summary>
    public Voice? Strike(string name, float strength)
    {
        strength = Math.Clamp(strength, 0, 1);
        return Play(name, float.Lerp(LightestBlow, 1, strength), (int)(strength * SoundEffect.Blows.Length));
    }

    protected override void OnFrame()
    {
        Mixer.Advance(Game.Clock.RealDelta);
        Music.Follow(Game.Clock.RealDelta);
    }

    protected override void OnDestroy() => Music.End();

    SoundVariants? Keep(string name, SoundVariants? sound)
    {
        if (sound is null && find != silence && !known.ContainsKey(name)) Log.Warn($"There is no sound \"{name}\"");
        return known[name] = sound;
    }
}
