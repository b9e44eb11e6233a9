namespace Trillium.Engine;

/// <summary>Lowers the volume briefly when many sounds coincide, so that the output is not distorted.</summary>
sealed class Limiter
{
    const float Ceiling = 0.95f;

    /// <summary>Factor for the peak after each sample: halves it in about a quarter of a second.</summary>
    const float Release = 1 - 2.8f / Mixer.Rate;

    float peak = Ceiling;

    public void Apply(Span<float> stereo)
    {
        for (var i = 0; i + 1 < stereo.Length; i += 2)
        {
            peak = Math.Max(Ceiling, Math.Max(peak * Release, Math.Max(Math.Abs(stereo[i]), Math.Abs(stereo[i + 1]))));
            var gain = Ceiling / peak;
            stereo[i] *= gain;
            stereo[i + 1] *= gain;
        }
    }
}
