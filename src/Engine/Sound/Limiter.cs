namespace Trillium.Engine;

/// <summary>Lowers the volume briefly when many sounds coincide, so that the output is not distorted.</summary>
sealed class Limiter
{
    const float MaxOutput = 0.95f;

    /// <summary>The peak is multiplied by this for each pair of samples. That halves it in about a quarter of a second.</summary>
    const float PeakDecay = 1 - 2.8f / Mixer.Rate;

    float peak = MaxOutput;

    public void Apply(Span<float> stereo)
    {
        for (var i = 0; i + 1 < stereo.Length; i += 2)
        {
            peak = Math.Max(MaxOutput, Math.Max(peak * PeakDecay, Math.Max(Math.Abs(stereo[i]), Math.Abs(stereo[i + 1]))));
            var gain = MaxOutput / peak;
            stereo[i] *= gain;
            stereo[i + 1] *= gain;
        }
    }
}
