namespace Trillium.Engine;

/// <summary>Plays any number of clips at once. Everything here belongs to the main thread, except <see cref="Mix"/>: the loudspeaker's
/// thread calls it. It takes no lock and makes no garbage, so nothing the game does can make the sound stutter.</summary>
public sealed class Mixer : IDisposable
{
    public const int Rate = 44100;

    readonly ISpeaker? speaker;
    readonly Limiter limiter = new();

    /// <summary>Replaced as a whole and never changed, because the loudspeaker's thread may be reading it.</summary>
    volatile Voice[] voices = [];

    /// <summary>Without a speaker everything runs the same, in silence.</summary>
    public Mixer(ISpeaker? speaker = null)
    {
        this.speaker = speaker;
        speaker?.Start(Mix);
    }

    public Bus Effects { get; } = new();
    public Bus Music { get; } = new();

    /// <summary>Lets effects and music stand still: for a full-screen ad, whose own sound comes by another bus.</summary>
    public bool Paused { get => Effects.Paused; set => Effects.Paused = Music.Paused = value; }

    public IEnumerable<Voice> Playing => voices.Where(voice => voice.IsPlaying);

    /// <param name="pitch">At 2 the clip sounds an octave higher and lasts half as long.</param>
    /// <param name="from">The second of the clip at which it begins.</param>
    public Voice Play(SoundClip clip, Bus bus, float volume = 1, float pitch = 1, bool loop = false, double from = 0)
    {
        if (!(pitch is > 0 and <= 16)) throw new ArgumentOutOfRangeException(nameof(pitch), pitch, "a sound plays forward, at most 16 times faster");
        return Add(new(clip, bus, pitch, loop, from) { Volume = volume });
    }

    /// <summary>Plays another form of what a voice plays, in step with it: to cross from one to the other without a break.</summary>
    public Voice PlayAlong(Voice voice, SoundClip clip, float volume = 1) => Add(new(clip, voice) { Volume = volume });

    /// <summary>Moves all voices on by the length of a frame and lets go of those that are over.</summary>
    public void Advance(double seconds)
    {
        foreach (var voice in voices) voice.Advance(seconds);
        if (Array.Exists(voices, static voice => voice.IsOver)) voices = [.. voices.Where(voice => !voice.IsOver)];
    }

    Voice Add(Voice voice)
    {
        voices = [.. voices, voice];
        return voice;
    }

    /// <summary>Fills the span with the next samples of all that plays, left and right alternating.</summary>
    public void Mix(Span<float> stereo)
    {
        stereo.Clear();
        foreach (var voice in voices) voice.AddTo(stereo);
        limiter.Apply(stereo);
    }

    public void Dispose() => speaker?.Dispose();
}
