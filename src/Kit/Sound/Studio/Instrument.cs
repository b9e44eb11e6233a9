namespace Trillium.Kit;

/// <summary>Something that can play a note. The same note always gives the same wave.</summary>
public abstract record Instrument
{
    protected const int Rate = Recording.Rate;

    /// <summary>Frequencies and loudnesses that change are set anew after this many samples: small enough to be heard as even.</summary>
    protected const int Stride = 64;

    /// <summary>The seconds a note takes to reach its full loudness.</summary>
    public double Attack { get; init; } = 0.002;

    /// <summary>The seconds a note sounds on after it is let go; 0 for an instrument that rings until it is silent, however short the note.</summary>
    public double Release { get; init; }

    /// <summary>What is heard of the player besides the tone: a thumb, a mallet, the breath.</summary>
    public Breath? Touch { get; init; }

    internal bool Rings => Release == 0;

    internal double Duration(Note note) => Rings ? RingTime(Tuning.Frequency(note.From)) : note.Length + Release;

    internal float[] Play(Note note)
    {
        var wave = new float[((int)(Rate * Duration(note)) / Stride + 1) * Stride];
        Fill(wave, note);
        Swell(wave.AsSpan(0, Math.Min(wave.Length, (int)(Rate * Attack))), rising: true);
        if (Touch is not null)
        {
            var touch = Touch.Play(note);
            for (var i = 0; i < Math.Min(wave.Length, touch.Length); i++) wave[i] += touch[i];
        }
        Swell(wave.AsSpan(wave.Length - Math.Min(wave.Length, (int)(Rate * (Rings ? 0.02 : Release)))), rising: false);
        return wave;
    }

    /// <summary>The seconds after which a struck note cannot be heard any more.</summary>
    protected abstract double RingTime(double frequency);

    /// <summary>Fills the wave, at full loudness from the start. The note's own level only tells how brightly it sounds.</summary>
    private protected abstract void Fill(Span<float> wave, Note note);

    /// <summary>The frequency at one of the note's samples, since it may slide.</summary>
    private protected static double Frequency(Note note, int sample) =>
        Tuning.Frequency(note.From + (note.To - note.From) * Math.Min(1, sample / (note.Length * Rate)));

    /// <summary>Leaves and arrives gently, as half a wave does.</summary>
    static void Swell(Span<float> wave, bool rising)
    {
        for (var i = 0; i < wave.Length; i++) wave[i] *= 0.5f - 0.5f * MathF.Cos(MathF.PI * (rising ? i : wave.Length - i) / wave.Length);
    }
}
