using System.Runtime.Intrinsics;

namespace Trillium.Kit;

/// <summary>A struck, plucked or blown note, made of up to eight pure waves. Which ones, and how soon each dies away, tells wood from
/// glass.</summary>
sealed record Tone(params Partial[] Partials) : Instrument
{
    /// <summary>How far the pitch sways to both sides, as a share of the frequency.</summary>
    public double Vibrato { get; init; }

    protected override double RingTime(double frequency) => Partials.Max(partial => partial.Decay) * Damping(frequency);

    /// <summary>For each wave a pointer turns in a circle that shrinks a little with every sample; its height is the wave. All pointers
    /// turn at once, each in its own lane of the vectors.</summary>
    protected override void Fill(Span<float> wave, Func<int, double> frequency)
    {
        var shrink = Lanes(partial => Math.Pow(0.001, 1 / (partial.Decay * Damping(frequency(0)) * Rate)));
        var width = Lanes(partial => partial.Ratio * frequency(0) < Rate * 0.45 ? partial.Level : 0);
        Vector256<float> height = default, up = default, along = default;
        var turn = 0.0;
        for (var start = 0; start < wave.Length; start += Stride)
        {
            var newTurn = 2 * Math.PI * frequency(start) * (1 + Vibrato * Math.Sin(2 * Math.PI * 5 * start / Rate)) / Rate;
            if (newTurn != turn)
            {
                turn = newTurn;
                up = shrink * Lanes(partial => Math.Sin(newTurn * partial.Ratio));
                along = shrink * Lanes(partial => Math.Cos(newTurn * partial.Ratio));
            }
            foreach (ref var sample in wave.Slice(start, Math.Min(Stride, wave.Length - start)))
            {
                (height, width) = (height * along + width * up, width * along - height * up);
                sample = Vector256.Sum(height);
            }
        }
    }

    /// <summary>The higher a note, the sooner its body has spent the energy of the stroke.</summary>
    static double Damping(double frequency) => Math.Sqrt(440 / frequency);

    Vector256<float> Lanes(Func<Partial, double> value)
    {
        Span<float> lanes = stackalloc float[Vector256<float>.Count];
        for (var i = 0; i < Partials.Length; i++) lanes[i] = (float)value(Partials[i]);
        return Vector256.Create<float>(lanes);
    }
}
