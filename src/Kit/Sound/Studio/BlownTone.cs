namespace Trillium.Kit;

/// <summary>A blown note. The breath behind it is never still, and with it the overtones open and close.</summary>
sealed record Pipe(params double[] Overtones) : Instrument
{
    /// <summary>A held note begins to sway after a while, this many times a second.</summary>
    const double SwaysAfter = 0.25, Swaying = 4.8;

    /// <summary>How much is heard of the breath itself.</summary>
    public double Air { get; init; }

    protected override double RingTime(double frequency) => 0;

    private protected override void Fill(Span<float> wave, Note note)
    {
        Span<float> levels = stackalloc float[Overtones.Length];
        var phase = 0.0;
        var chance = (uint)note.Take;
        float hiss = 0, dull = 0;
        for (var start = 0; start < wave.Length; start += Stride)
        {
            var time = (double)start / Rate;
            var sway = Math.Clamp(2 * (time - SwaysAfter), 0, 1) * Math.Sin(2 * Math.PI * Swaying * time + note.Take);
            // A little too much at first, as one does to make the pipe speak.
            var breath = note.Level * (1 + 0.3 * Math.Exp(-12 * time) + 0.09 * sway);
            for (var i = 0; i < levels.Length; i++) levels[i] = (float)(Overtones[i] * Math.Pow(breath, 0.5 + i));

            var turn = 2 * Math.PI * Frequency(note, start) * (1 + 0.0025 * sway) / Rate;
            var air = (float)(Air * breath);
            foreach (ref var sample in wave.Slice(start, Math.Min(Stride, wave.Length - start)))
            {
                phase += turn;
                // Each overtone follows from the two below it.
                var (height, along) = MathF.SinCos((float)phase);
                var below = 0f;
                foreach (var level in levels)
                {
                    sample += level * height;
                    (below, height) = (height, 2 * along * height - below);
                }
                // Noise without its lowest and highest frequencies.
                chance = chance * 1664525 + 1013904223;
                hiss += 0.5f * (air * (int)chance / int.MaxValue - hiss);
                dull += 0.25f * (hiss - dull);
                sample += hiss - dull;
            }
            phase %= 2 * Math.PI;
        }
    }
}
