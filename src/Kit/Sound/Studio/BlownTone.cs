namespace Trillium.Kit;

/// <summary>The tone of a wind instrument. The strength of the breath varies, and the loudness of the overtones with it.</summary>
sealed record BlownTone(params double[] HarmonicLevels) : Instrument
{
    /// <summary>Time in seconds until a held note gets vibrato, and the frequency of the vibrato.</summary>
    const double VibratoDelay = 0.25, VibratoRate = 4.8;

    /// <summary>Loudness of the breath noise.</summary>
    public double BreathLevel { get; init; }

    protected override double RingTime(double frequency) => 0;

    private protected override void Fill(Span<float> wave, Note note)
    {
        Span<float> levels = stackalloc float[HarmonicLevels.Length];
        var phase = 0.0;
        var randomState = (uint)note.Take;
        float noise = 0, lowNoise = 0;
        for (var start = 0; start < wave.Length; start += Stride)
        {
            var time = (double)start / Rate;
            var vibrato = Math.Clamp(2 * (time - VibratoDelay), 0, 1) * Math.Sin(2 * Math.PI * VibratoRate * time + note.Take);
            // The breath is stronger at the start, as with a real instrument.
            var breath = note.Level * (1 + 0.3 * Math.Exp(-12 * time) + 0.09 * vibrato);
            for (var i = 0; i < levels.Length; i++) levels[i] = (float)(HarmonicLevels[i] * Math.Pow(breath, 0.5 + i));

            var phaseStep = 2 * Math.PI * Frequency(note, start) * (1 + 0.0025 * vibrato) / Rate;
            var breathNoise = (float)(BreathLevel * breath);
            foreach (ref var sample in wave.Slice(start, Math.Min(Stride, wave.Length - start)))
            {
                phase += phaseStep;
                // Compute each overtone from the two below it, which is faster than a sine for each.
                var (sine, cosine) = MathF.SinCos((float)phase);
                var previousSine = 0f;
                foreach (var level in levels)
                {
                    sample += level * sine;
                    (previousSine, sine) = (sine, 2 * cosine * sine - previousSine);
                }
                // Noise without its lowest and highest frequencies.
                randomState = randomState * 1664525 + 1013904223;
                noise += 0.5f * (breathNoise * (int)randomState / int.MaxValue - noise);
                lowNoise += 0.25f * (noise - lowNoise);
                sample += noise - lowNoise;
            }
            phase %= 2 * Math.PI;
        }
    }
}
