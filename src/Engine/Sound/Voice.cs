namespace Trillium.Engine;

/// <summary>A clip being played. <see cref="Mixer.Advance"/> determines when it ends, not the audio device, so that it takes the same time on a
/// machine without sound.</summary>
public sealed class Voice
{
    /// <summary>Seconds that a voice remains in the mix after its end, because the audio device lags behind the clock.</summary>
    const double OutputDelay = 0.25;

    readonly Playhead playhead;
    double unwrappedPosition, secondsSinceEnd, fade = 1, fadePerSecond;

    /// <summary>Plays another version of the leader's clip from the same relative position.</summary>
    internal Voice(SoundClip clip, Voice leader)
        : this(clip, leader.Bus, leader.Pitch, leader.Loop, leader.Progress * clip.Seconds, leader.playhead) { }

    internal Voice(SoundClip clip, Bus bus, float pitch, bool loop, double startSeconds, Playhead? leader = null)
    {
        Clip = clip;
        Bus = bus;
        Pitch = pitch;
        Loop = loop;
        unwrappedPosition = startSeconds;
        playhead = new(clip, pitch, loop, startSeconds, leader);
    }

    public SoundClip Clip { get; }
    public Bus Bus { get; }
    public float Pitch { get; }
    public bool Loop { get; }
    public float Volume { get; set; } = 1;
    public bool Muted { get; set; }
    public bool Paused { get; set; }

    /// <summary>True until the clip has ended or is stopped, even while paused or fading out.</summary>
    public bool IsPlaying { get; private set; } = true;

    /// <summary>The current position in the clip, in seconds.</summary>
    public double Position => Loop ? unwrappedPosition % Clip.Seconds : unwrappedPosition;

    /// <summary>The current position as a fraction of the clip's length.</summary>
    public double Progress => Position / Clip.Seconds;

    bool IsEffectivelyPaused => Paused || Bus.Paused;

    /// <summary>Whether it ended long enough ago to be removed from the mix.</summary>
    internal bool IsOver => secondsSinceEnd >= OutputDelay;

    /// <summary>Stops at once, or fades out first.</summary>
    public void Stop(double fadeSeconds = 0)
    {
        if (fadeSeconds > 0) fadePerSecond = fade / fadeSeconds;
        else
        {
            fade = 0;
            IsPlaying = false;
        }
    }

    internal void Advance(double seconds)
    {
        if (!IsPlaying) secondsSinceEnd += seconds;
        else if (!IsEffectivelyPaused)
        {
            unwrappedPosition += seconds * Pitch;
            fade -= seconds * fadePerSecond;
            if (fade <= 0) Stop();
            else if (!Loop && unwrappedPosition >= Clip.Seconds) IsPlaying = false;
        }
    }

    /// <summary>Adds the next samples to the mix. Called by the audio thread.</summary>
    internal void AddTo(Span<float> stereo)
    {
        var isPaused = IsEffectivelyPaused;
        var gain = isPaused || Muted ? 0 : Volume * Bus.Gain * (float)fade;
        playhead.AddTo(stereo, gain > 0 ? gain : 0, isPaused);
    }
}
