using System.Runtime.Intrinsics;

namespace Trillium.Kit;

/// <summary>Reverb made of eight delay lines of different lengths (a feedback delay network).</summary>
sealed class Reverb
{
    /// <summary>Length of the delay buffers in samples: a power of two above the longest delay.</summary>
    const int BufferLength = 4096;

    readonly float[] buffer = new float[BufferLength * 8];
    readonly Vector256<float> decayFactors;
    Vector256<float> previousEchoes;
    int position;

    /// <summary><paramref name="seconds"/> is the time until the reverb of a sound is inaudible.</summary>
    public Reverb(double seconds)
    {
        Span<float> factors = stackalloc float[8];
        for (var i = 0; i < 8; i++) factors[i] = (float)Math.Pow(0.001, Delays[i] / (seconds * Recording.Rate));
        decayFactors = Vector256.Create<float>(factors);
    }

    /// <summary>Lengths of the eight delay lines, in samples. They have no common factor, so that echoes do not coincide.</summary>
    static ReadOnlySpan<int> Delays => [1237, 1499, 1777, 2069, 2399, 2777, 3181, 3637];

    /// <summary>Processes the next sample of both channels and returns their reverb.</summary>
    public (float Left, float Right) Process(float left, float right)
    {
        position = (position + 1) % BufferLength;
        var echoes = Vector256.Create(GetEcho(0), GetEcho(1), GetEcho(2), GetEcho(3), GetEcho(4), GetEcho(5), GetEcho(6), GetEcho(7));
        var damped = (echoes + previousEchoes) / 2;
        previousEchoes = echoes;

        var feedbackMix = Vector256.Create(Vector256.Sum(damped) / 4);
        ((damped - feedbackMix) * decayFactors + Vector256.Create(left, right, left, right, left, right, left, right)).CopyTo(buffer, position * 8);
        return (Vector256.Dot(damped, Vector256.Create(1f, 0, 1, 0, 1, 0, 1, 0)), Vector256.Dot(damped, Vector256.Create(0f, 1, 0, 1, 0, 1, 0, 1)));
    }

    float GetEcho(int line) => buffer[((position - Delays[line]) & (BufferLength - 1)) * 8 + line];
}
