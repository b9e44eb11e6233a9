using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Perceived loudness in decibels relative to the maximum, measured as in broadcasting (LUFS).</summary>
public sealed class Loudness
{
    const int BlockLength = Recording.Rate / 10;

    readonly double[] blockEnergies;

    public Loudness(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        blockEnergies = new double[(left.Length + BlockLength - 1) / BlockLength];
        AddEnergy(left);
        AddEnergy(right);
    }

    public double Average => ToDecibels(blockEnergies.Average());

    public double MaxMomentaryLoudness => ToDecibels(Enumerable.Range(0, blockEnergies.Length).Max(i => blockEnergies.Skip(i).Take(4).Sum() / 4));

    /// <summary>Measures the samples of a clip without its gain.</summary>
    public static Loudness Of(SoundClip clip)
    {
        // Measure the output of a mixer, because clips can have different sample rates.
        var mixer = new Mixer();
        mixer.Play(clip, new(), 1 / clip.Gain);
        var stereo = new float[(int)(clip.Seconds * Recording.Rate) * 2];
        mixer.Mix(stereo);
        return Of(stereo);
    }

    /// <param name="stereo">Samples of the left and right channel alternate.</param>
    public static Loudness Of(float[] stereo) => new([.. stereo.Where((_, i) => i % 2 == 0)], [.. stereo.Where((_, i) => i % 2 == 1)]);

    static double ToDecibels(double energy) => 10 * Math.Log10(energy + 1e-12) - 0.691;

    /// <summary>Adds the energy of a channel after the filters of "K-weighting", whose coefficients are for 44,100 samples per second.</summary>
    void AddEnergy(ReadOnlySpan<float> channel)
    {
        double shelf1 = 0, shelf2 = 0, highPass1 = 0, highPass2 = 0;
        for (var block = 0; block < blockEnergies.Length; block++)
        {
            var energy = 0.0;
            foreach (var sample in channel[(block * BlockLength)..Math.Min(channel.Length, (block + 1) * BlockLength)])
            {
                var shelfOutput = 1.5308412 * sample + shelf1;
                shelf1 = -2.6509800 * sample + 1.6636551 * shelfOutput + shelf2;
                shelf2 = 1.1690791 * sample - 0.7125954 * shelfOutput;
                var filtered = shelfOutput + highPass1;
                highPass1 = -2 * shelfOutput + 1.9891696737 * filtered + highPass2;
                highPass2 = shelfOutput - 0.9891990358 * filtered;
                energy += filtered * filtered;
            }
            blockEnergies[block] += energy / BlockLength;
        }
    }
}
