using System.Runtime.CompilerServices;

namespace Trillium.Kit;

/// <summary>A rustle: noise of which only the frequencies around the note are left. Narrow it whistles, wide it is a brush or the wind.</summary>
sealed record Breath(double Octaves) : Instrument
{
    /// <summary>The seconds until a rustle that rings has died away.</summary>
    public double Decay { get; init; } = 0.1;

    protected override double RingTime(double frequency) => Decay;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    protected override void Sound(Span<float> wave, Func<int, double> frequency)
    {
        var seed = (uint)frequency(0);
        var shrink = Rings ? Math.Pow(0.001, 1 / (Decay * Rate)) : 1;
        var width = Math.Pow(2, Octaves / 2) - Math.Pow(2, -Octaves / 2);
        double band = 0, low = 0, level = 1;
        for (var start = 0; start < wave.Length; start += Stride)
        {
            var center = Math.Min(0.45, frequency(start) / Rate);
            var pace = Math.Tan(Math.PI * center);
            var share = 1 / (1 + pace * (pace + width));
            var evenLoudness = 0.5 * Math.Sqrt(width / center);
            foreach (ref var sample in wave.Slice(start, Math.Min(Stride, wave.Length - start)))
            {
                seed = seed * 1664525 + 1013904223;
                var noise = (int)seed / (double)int.MaxValue;
                var middle = share * (band + pace * (noise - low));
                var lower = low + pace * middle;
                band = 2 * middle - band;
                low = 2 * lower - low;
                sample = (float)(evenLoudness * level * middle);
                level *= shrink;
            }
        }
    }
}
