namespace Trillium.Engine;

/// <summary>Audio mixer: plays any number of clips at once. Use it on the main thread, except <see cref="Mix"/>, which the audio thread
/// calls.</summary>
public sealed class Mixer : IDisposable
{
    /// <summary>The sample rate: samples per second and channel.</summary>
    public const int Rate = 44100;

    readonly ISpeaker? speaker;
    readonly Limiter limiter = new();

    /// <summary>The array is replaced and never modified, because the audio thread may be reading it.</summary>
    volatile Voice[] voices = [];

    /// <summary>Without a speaker, clips take the same time but are silent.</summary>
    public Mixer(ISpeaker? speaker = null)
    {
        this.speaker = speaker;
        speaker?.Start(Mix);
    }

    public Bus Effects { get; } = new();
    public Bus Music { get; } = new();

    /// <summary>Whether effects and music are paused, for example during a full-screen ad.</summary>
    public bool Paused { get => Effects.Paused; set => Effects.Paused = Music.Paused = value; }

    /// <summary>Includes paused voices.</summary>
    public IEnumerable<Voice> PlayingVoices => voices.Where(voice => voice.IsPlaying);

    /// <param name="pitch">At 2 the clip sounds an octave higher and lasts half as long.</param>
    /// <param name="startSeconds">The position in the clip at which playing begins.</param>
    public Voice Play(SoundClip clip, Bus bus, float volume = 1, float pitch = 1, bool loop = false, double startSeconds = 0)
    {
        if (!(pitch is > 0 and <= 16)) throw new ArgumentOutOfRangeException(nameof(pitch), pitch, "a sound plays forward, at most 16 times faster");
        return Add(new(clip, bus, pitch, loop, startSeconds) { Volume = volume });
    }

    /// <summary>Plays another version of a voice's clip, synchronized with it, to cross-fade between them.</summary>
    public Voice PlayAlong(Voice voice, SoundClip clip, float volume = 1) => Add(new(clip, voice) { Volume = volume });

    /// <summary>Advances all voices by the length of a frame. Removes them shortly after their end.</summary>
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

    /// <summary>Fills the span with samples, left and right alternating. Must not lock or allocate memory, or the sound would stutter.</summary>
    public void Mix(Span<float> stereo)
    {
        stereo.Clear();
        foreach (var voice in voices) voice.AddTo(stereo);
        limiter.Apply(stereo);
    }

    public void Dispose() => speaker?.Dispose();
}
