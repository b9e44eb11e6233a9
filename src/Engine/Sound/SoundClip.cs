namespace Trillium.Engine;

/// <summary>A finished sound in memory: 16-bit samples, mono or stereo with the two sides alternating.</summary>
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
    public int Rate { get; }
    public int Channels { get; }
    public ReadOnlySpan<short> Samples => samples;

    /// <summary>How much louder than its samples it is played. Thus soft sounds are stored as finely as loud ones.</summary>
    public float Gain { get; init; } = 1;

    /// <summary>The number of moments the clip holds, each with one sample a channel.</summary>
    public int Frames => samples.Length / Channels;

    public double Seconds => (double)Frames / Rate;
}
