using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Trillium.Kit;

/// <summary>The tone of a struck or plucked instrument, made of sine waves (additive synthesis).</summary>
sealed record StruckTone(params Partial[] Partials) : Instrument
{
    /// <summary>Resonance frequencies of the instrument's body. Sine waves near them are louder.</summary>
    public double[] BodyResonances { get; init; } = [];

    protected override double RingTime(double frequency) => Partials.Max(partial => partial.Decay) * GetDecayTimeFactor(frequency);

    private protected override void Fill(Span<float> wave, Note note)
    {
        foreach (var partial in Partials) AddPartial(wave, partial, note);
    }

    /// <summary>Adds a decaying sine wave, computed by rotating a vector. Eight samples are computed at once.</summary>
    void AddPartial(Span<float> wave, Partial partial, Note note)
    {
        var ringingSamples = partial.Decay * GetDecayTimeFactor(Frequency(note, 0)) * Rate;
        var decayFactor = Math.Pow(0.001, 1 / ringingSamples);
        Vector256<float> sines = default, cosines = default;
        float sineStep = 0, cosineStep = 0;
        double phaseStep = 0, phase = 0, level = GetLevel(partial, note);
        for (var start = 0; start < Math.Min(wave.Length, ringingSamples); start += Stride)
        {
            var newPhaseStep = 2 * Math.PI * partial.FrequencyRatio * Frequency(note, start) / Rate;
            if (newPhaseStep != phaseStep)
            {
                phaseStep = newPhaseStep;
                sines = CreateVector(i => level * Math.Pow(decayFactor, i) * Math.Sin(phase + i * phaseStep));
                cosines = CreateVector(i => level * Math.Pow(decayFactor, i) * Math.Cos(phase + i * phaseStep));
                sineStep = (float)(Math.Pow(decayFactor, 8) * Math.Sin(8 * phaseStep));
                cosineStep = (float)(Math.Pow(decayFactor, 8) * Math.Cos(8 * phaseStep));
            }
            foreach (ref var samples in MemoryMarshal.Cast<float, Vector256<float>>(wave.Slice(start, Stride)))
            {
                samples += sines;
                (sines, cosines) = (sines * cosineStep + cosines * sineStep, cosines * cosineStep - sines * sineStep);
            }
            phase += Stride * phaseStep;
            level *= Math.Pow(decayFactor, Stride);
        }
    }

    /// <summary>Returns the level of a partial. Stronger notes have louder overtones, and each take is slightly different.</summary>
    double GetLevel(Partial partial, Note note)
    {
        var frequency = partial.FrequencyRatio * Frequency(note, 0);
        if (frequency > Rate * 0.45) return 0;
        var variation = Math.Sin(12.9898 * (note.Take + 1) * partial.FrequencyRatio + note.From);
        var resonance = BodyResonances.Sum(bodyFrequency => 1 / (1 + Math.Pow(6 * Math.Log2(frequency / bodyFrequency), 2)));
        return partial.Level * Math.Pow(note.Level, Math.Max(0, Math.Log2(partial.FrequencyRatio))) * (1 + 0.2 * variation) * (1 + 0.4 * resonance);
    }

    /// <summary>Returns a factor for the decay time of a sine wave: higher notes fade sooner.</summary>
    static double GetDecayTimeFactor(double frequency) => Math.Sqrt(440 / frequency);

    static Vector256<float> CreateVector(Func<int, double> getSample)
    {
        Span<float> samples = stackalloc float[8];
        for (var i = 0; i < samples.Length; i++) samples[i] = (float)getSample(i);
        return Vector256.Create<float>(samples);
    }
}
