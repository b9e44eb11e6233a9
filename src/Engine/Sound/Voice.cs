namespace Trillium.Engine;

/// <summary>One clip being played. Its life follows the game's clock and not the loudspeaker, so it ends at the same moment on a machine
/// without one.</summary>
public sealed class Voice
{
    /// <summary>The loudspeaker runs a little behind the clock, so a voice stays in the mix for a moment after its end.</summary>
    const double Afterglow = 0.25;

    readonly Playhead playhead;
    double played, over, fade = 1, fadePerSecond;

    /// <summary>Another form of what that voice plays, from the same place on.</summary>
    internal Voice(SoundClip clip, Voice leader) : this(clip, leader.Bus, leader.Pitch, leader.Loop, leader.Share * clip.Seconds, leader.playhead) { }

    internal Voice(SoundClip clip, Bus bus, float pitch, bool loop, double from, Playhead? leader = null)
    {
        Clip = clip;
        Bus = bus;
        Pitch = pitch;
        Loop = loop;
        played = from;
        playhead = new(clip, pitch, loop, from, leader);
    }

    public SoundClip Clip { get; }
    public Bus Bus { get; }
    public float Pitch { get; }
    public bool Loop { get; }
    public float Volume { get; set; } = 1;
    public bool Muted { get; set; }
    public bool Paused { get; set; }

    /// <summary>True from the start to the end of the clip or to <see cref="Stop"/>, also while paused.</summary>
    public bool IsPlaying { get; private set; } = true;

    /// <summary>The second of the clip that is heard now.</summary>
    public double Position => Loop ? played % Clip.Seconds : played;

    /// <summary>How much of the clip lies behind, from 0 to 1.</summary>
    public double Share => Position / Clip.Seconds;

    bool IsHalted => Paused || Bus.Paused;

    internal bool IsOver => over >= Afterglow;

    /// <summary>Ends the voice, at once or after it has faded for the given time.</summary>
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
        if (!IsPlaying) over += seconds;
        else if (!IsHalted)
        {
            played += seconds * Pitch;
            fade -= seconds * fadePerSecond;
            if (fade <= 0) Stop();
            else if (!Loop && played >= Clip.Seconds) IsPlaying = false;
        }
    }

    /// <summary>Adds the voice's next samples to the mix. Called by the loudspeaker's thread.</summary>
    internal void AddTo(Span<float> stereo)
    {
        var halted = IsHalted;
        var gain = halted || Muted ? 0 : Volume * Bus.Gain * (float)fade;
        playhead.AddTo(stereo, gain > 0 ? gain : 0, halted);
    }
}
