namespace Trillium.Kit;

/// <summary>An instrument made of noise around the frequency of the note. A narrow band (few <paramref name="Octaves"/>) whistles, a wide one sounds
/// like wind.</summary>
public sealed record FilteredNoise(double Octaves) : Instrument
{
    /// <summary>Time until a note that rings has faded, in seconds.</summary>
    public double Decay { get; init; } = 0.1;

    /// <summary>Centre frequency for all notes; null for that of the note.</summary>
    public double? FixedFrequency { get; init; }

    public double Level { get; init; } = 1;

    protected override double RingTime(double frequency) => Decay;

    private protected override void Fill(Span<float> wave, Note note)
    {
        var randomState = (uint)(Frequency(note, 0) + 7919 * note.Take);
        var decayFactor = Rings ? MathF.Pow(0.001f, 1 / (float)(Decay * Rate)) : 1;
        var level = (float)Level;
        foreach (ref var sample in wave)
        {
            randomState = randomState * 1664525 + 1013904223;
            sample = level * (int)randomState / int.MaxValue;
            level *= decayFactor;
        }

        // A single pass would leave a hiss above the note.
        Filter(wave, note);
        Filter(wave, note);
    }

    /// <summary>Applies a band-pass filter (a state variable filter). After two passes, notes of all frequencies are equally loud.</summary>
    void Filter(Span<float> wave, Note note)
    {
        var bandwidth = Math.Pow(2, Octaves / 2) - Math.Pow(2, -Octaves / 2);
        double bandState = 0, lowState = 0;
        for (var start = 0; start < wave.Length; start += Stride)
        {
            var center = Math.Min(0.45, (FixedFrequency ?? Frequency(note, start)) / Rate);
            var cutoffCoefficient = Math.Tan(Math.PI * center);
            var normalization = 1 / (1 + cutoffCoefficient * (cutoffCoefficient + bandwidth));
            var gain = 0.75 * Math.Pow(bandwidth * bandwidth * bandwidth / center, 0.25);
            foreach (ref var sample in wave.Slice(start, Math.Min(Stride, wave.Length - start)))
            {
                var bandOutput = normalization * (bandState + cutoffCoefficient * (sample - lowState));
                var lowOutput = lowState + cutoffCoefficient * bandOutput;
                bandState = 2 * bandOutput - bandState;
                lowState = 2 * lowOutput - lowState;
                sample = (float)(gain * bandOutput);
            }
        }
    }
}
