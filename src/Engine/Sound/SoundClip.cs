namespace Trillium.Engine;

/// <summary>A sound in memory: 16-bit samples, mono, or stereo with left and right alternating.</summary>
public sealed class SoundClip
{
    readonly short[] samples;

    public SoundClip(string name, int rate, int channels, short[] samples)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(rate);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(channels);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(channels, 2);
        Name = name;
        Rate = rate;
        Channels = channels;
        this.samples = samples;
    }

    public string Name { get; }
    /// <summary>The sample rate: samples per second and channel.</summary>
    public int Rate { get; }
    public int Channels { get; }
    public ReadOnlySpan<short> Samples => samples;

    /// <summary>Multiplies the samples during playback. Quiet sounds are stored at full volume, to lose no precision.</summary>
    public float Gain { get; init; } = 1;

    /// <summary>The number of audio frames. Each has one sample per channel.</summary>
    public int Frames => samples.Length / Channels;

    public double Seconds => (double)Frames / Rate;
}
