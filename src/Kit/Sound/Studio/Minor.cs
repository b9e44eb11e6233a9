namespace Trillium.Kit;

/// <summary>An instrument that somebody has tuned to minor, a step higher: what is written in D major sounds in E minor, and every chord finds its
/// sister there, the dominant with its leading note. The sounds of the game, which are in D, go well with that.</summary>
sealed record Minor : Instrument
{
    /// <summary>How many keys higher each note from c to b is tuned.</summary>
    static ReadOnlySpan<int> Up => [2, 2, 2, 2, 2, 1, 1, 2, 2, 2, 1, 1];

    readonly Instrument own;

    public Minor(Instrument own)
    {
        this.own = own;
        Release = own.Release;
    }

    protected override double RingTime(double frequency) => own.Duration(new(0, 0, 69 + 12 * Math.Log2(frequency / 440), 0, 1));

    private protected override void Fill(Span<float> wave, Note note)
    {
        var tuned = own.Play(note with { From = Tuned(note.From), To = Tuned(note.To) });
        tuned.AsSpan(0, Math.Min(tuned.Length, wave.Length)).CopyTo(wave);
    }

    static double Tuned(double key) => key + Up[(int)key % 12];
}
