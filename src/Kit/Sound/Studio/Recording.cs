using System.Numerics;
using System.Runtime.InteropServices;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Mixes notes to a stereo clip. In a loop, notes that ring beyond the end continue at the beginning.</summary>
sealed class Recording(double seconds, bool loop = false)
{
    /// <summary>Number of samples per second.</summary>
    public const int Rate = Mixer.Rate;

    /// <summary>Peak value of the stored samples. The loudness is stored separately, as the gain of the clip.</summary>
    const float TargetPeak = 0.89f;

    /// <summary>Level below which a sound is inaudible. The inaudible end of a sound is cut off, except in loops.</summary>
    const float SilenceThreshold = 0.0005f;

    const int FadeOutSamples = Rate / 50;

    readonly float[] left = new float[(int)(seconds * Rate)], right = new float[(int)(seconds * Rate)];

    /// <summary>Adds notes to the recording.</summary>
    public void AddNotes(Instrument instrument, IEnumerable<Note> notes, double volume, double pan = 0)
    {
        var (rightGain, leftGain) = Math.SinCos(Math.PI / 4 * (pan + 1));
        // Compute equal notes only once, because music repeats them often.
        var cache = new Dictionary<Note, float[]>();
        foreach (var note in notes)
        {
            var relevantLength = instrument.Rings && note.From == note.To ? 0 : note.Length;
            var cacheKey = note with { Start = 0, Length = relevantLength, Level = RoundLevel(note.Level) };
            var wave = cache.TryGetValue(cacheKey, out var cached)
                ? cached
                : cache[cacheKey] = instrument.Play(cacheKey with { Length = note.Length });
            var level = volume * note.Level;
            MixAt(wave, left, (int)(note.Start * Rate), (float)(level * leftGain));
            MixAt(wave, right, (int)(note.Start * Rate), (float)(level * rightGain));
        }
    }

    /// <summary>Adds reverb at this level. In a loop, the reverb of the end continues at the beginning.</summary>
    public void AddReverb(Reverb reverb, float level)
    {
        var lowPassLeft = 0f;
        var lowPassRight = 0f;
        for (var i = loop ? -left.Length / 4 : 0; i < left.Length; i++)
        {
            // Exclude low frequencies: their reverb would sound muddy.
            var sourceIndex = i < 0 ? i + left.Length : i;
            lowPassLeft += 0.03f * (left[sourceIndex] - lowPassLeft);
            lowPassRight += 0.03f * (right[sourceIndex] - lowPassRight);
            var (reverbLeft, reverbRight) = reverb.Process(left[sourceIndex] - lowPassLeft, right[sourceIndex] - lowPassRight);
            if (i < 0) continue;
            left[i] += level * reverbLeft;
            right[i] += level * reverbRight;
        }
    }

    /// <summary>Returns the recording as a clip with this loudness, in decibels relative to the maximum.</summary>
    public SoundClip Finish(string name, double loudness)
    {
        var measured = new Loudness(left, right);
        var gainInDecibels = loudness - (loop ? measured.Average : measured.MaxMomentaryLoudness);
        var playbackGain = (float)Math.Pow(10, gainInDecibels / 20);
        var normalizingGain = TargetPeak / Math.Max(left.Max(Math.Abs), right.Max(Math.Abs));

        // Loops, such as the music, have hardly any frequencies that need the full sample rate.
        var (leftWave, rightWave, rate) = loop ? (HalveSampleRate(left), HalveSampleRate(right), Rate / 2) : (left, right, Rate);
        var frameCount = loop ? leftWave.Length : FindEnd(playbackGain);
        var samples = new short[frameCount * 2];
        for (var i = 0; i < frameCount; i++)
        {
            var fade = loop ? 1 : Math.Min(1, (float)(frameCount - 1 - i) / FadeOutSamples);
            samples[2 * i] = (short)MathF.Round(leftWave[i] * normalizingGain * fade * short.MaxValue);
            samples[2 * i + 1] = (short)MathF.Round(rightWave[i] * normalizingGain * fade * short.MaxValue);
        }
        return new(name, rate, channels: 2, samples) { Gain = playbackGain / normalizingGain };
    }

    /// <summary>Halves the sample rate of a loop, with a low-pass filter against aliasing.</summary>
    static float[] HalveSampleRate(float[] wave)
    {
        var result = new float[wave.Length / 2];
        for (var i = 0; i < result.Length; i++) result[i] = (16 * wave[2 * i] + 9 * SumPair(2 * i, 1) - SumPair(2 * i, 3)) / 32;
        return result;

        float SumPair(int center, int distance) => wave[(center + distance) % wave.Length] + wave[(center - distance + wave.Length) % wave.Length];
    }

    /// <summary>Rounds the level to one of three values, so that few different notes must be computed.</summary>
    static double RoundLevel(double level) => level < 0.8 ? 0.65 : level < 1.1 ? 1 : 1.3;

    void MixAt(ReadOnlySpan<float> wave, Span<float> channel, int start, float level)
    {
        for (var mixedCount = 0; mixedCount < wave.Length && (loop || start + mixedCount < channel.Length);)
        {
            var target = channel[((start + mixedCount) % channel.Length)..];
            var source = wave.Slice(mixedCount, Math.Min(wave.Length - mixedCount, target.Length));
            Mix(source, target, level);
            mixedCount += source.Length;
        }
    }

    static void Mix(ReadOnlySpan<float> from, Span<float> to, float level)
    {
        var fromVectors = MemoryMarshal.Cast<float, Vector<float>>(from);
        var toVectors = MemoryMarshal.Cast<float, Vector<float>>(to);
        for (var i = 0; i < fromVectors.Length; i++) toVectors[i] += fromVectors[i] * level;
        for (var i = fromVectors.Length * Vector<float>.Count; i < from.Length; i++) to[i] += from[i] * level;
    }

    int FindEnd(float gain)
    {
        var end = left.Length;
        while (end > 0 && Math.Max(Math.Abs(left[end - 1]), Math.Abs(right[end - 1])) * gain < SilenceThreshold) end--;
        return Math.Min(left.Length, end + FadeOutSamples);
    }
}
