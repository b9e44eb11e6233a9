namespace Trillium.Kit;

/// <summary>Computes the samples of notes. The same note always has the same samples.</summary>
public abstract record Instrument
{
    /// <summary>Number of samples per second.</summary>
    protected const int Rate = Recording.Rate;

    /// <summary>Number of samples after which the frequency is updated: few enough to sound continuous.</summary>
    protected const int Stride = 64;

    /// <summary>Time until a note reaches its full volume, in seconds.</summary>
    public double Attack { get; init; } = 0.002;

    /// <summary>Time that a note fades after its end, in seconds. 0 for an instrument that always rings until it is silent.</summary>
    public double Release { get; init; }

    /// <summary>Noise at the start of a note, such as that of a mallet; null for none.</summary>
    public FilteredNoise? AttackNoise { get; init; }

    internal bool Rings => Release == 0;

    internal double Duration(Note note) => Rings ? RingTime(Tuning.Frequency(note.From)) : note.Length + Release;

    /// <summary>Computes the samples of a note.</summary>
    internal float[] Play(Note note)
    {
        var wave = new float[((int)(Rate * Duration(note)) / Stride + 1) * Stride];
        Fill(wave, note);
        Fade(wave.AsSpan(0, Math.Min(wave.Length, (int)(Rate * Attack))), rising: true);
        if (AttackNoise is not null)
        {
            var noise = AttackNoise.Play(note);
            for (var i = 0; i < Math.Min(wave.Length, noise.Length); i++) wave[i] += noise[i];
        }
        Fade(wave.AsSpan(wave.Length - Math.Min(wave.Length, (int)(Rate * (Rings ? 0.02 : Release)))), rising: false);
        return wave;
    }

    /// <summary>Returns for how many seconds a ringing note can be heard.</summary>
    protected abstract double RingTime(double frequency);

    /// <summary>Computes the samples, still without fades and the noise at the start.</summary>
    private protected abstract void Fill(Span<float> wave, Note note);

    /// <summary>Returns the frequency at a sample. The pitch of a note can slide.</summary>
    private protected static double Frequency(Note note, int sampleIndex) =>
        Tuning.Frequency(note.From + (note.To - note.From) * Math.Min(1, sampleIndex / (note.Length * Rate)));

    /// <summary>Fades in or out along half a cosine wave.</summary>
    static void Fade(Span<float> wave, bool rising)
    {
        for (var i = 0; i < wave.Length; i++) wave[i] *= 0.5f - 0.5f * MathF.Cos(MathF.PI * (rising ? i : wave.Length - i) / wave.Length);
    }
}
