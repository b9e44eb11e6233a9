using System.Numerics;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Distribution of a sound's energy over the frequencies.</summary>
sealed class Spectrum
{
    const int BlockSize = 4096;

    readonly double[] energy = new double[BlockSize / 2];
    readonly int sampleRate;

    public Spectrum(SoundClip clip)
    {
        sampleRate = clip.Rate;
        var wave = new Complex[BlockSize];
        for (var start = 0; start + BlockSize <= clip.Frames; start += BlockSize)
        {
            for (var i = 0; i < BlockSize; i++)
                wave[i] = clip.Samples[(start + i) * clip.Channels] * Math.Pow(Math.Sin(Math.PI * i / BlockSize), 2);
            var spectrum = Transform(wave);
            for (var i = 0; i < energy.Length; i++) energy[i] += spectrum[i].Magnitude * spectrum[i].Magnitude;
        }
    }

    /// <summary>Returns the energy in decibels between two frequencies in hertz. Compare it only with other ranges of the same sound.</summary>
    public double GetEnergy(int low, int high) => 10 * Math.Log10(energy[(low * BlockSize / sampleRate)..(high * BlockSize / sampleRate)].Sum());

    /// <summary>Fast Fourier transform (radix 2).</summary>
    static Complex[] Transform(Complex[] samples)
    {
        if (samples.Length == 1) return samples;
        var half = samples.Length / 2;
        var even = Transform([.. samples.Where((_, i) => i % 2 == 0)]);
        var odd = Transform([.. samples.Where((_, i) => i % 2 == 1)]);
        var spectrum = new Complex[samples.Length];
        for (var i = 0; i < half; i++)
        {
            var rotated = Complex.FromPolarCoordinates(1, -2 * Math.PI * i / samples.Length) * odd[i];
            (spectrum[i], spectrum[i + half]) = (even[i] + rotated, even[i] - rotated);
        }
        return spectrum;
    }
}
