using System.Numerics;
using System.Runtime.InteropServices;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A stereo tape onto which notes are laid one over the other. On the tape of a loop, what rings past the end goes on at the
/// beginning.</summary>
sealed class Recording(double seconds, bool loop = false)
{
    public const int Rate = Mixer.Rate;

    /// <summary>The samples reach this high, whatever the loudness: a little below the loudest possible.</summary>
    const float HighestPeak = 0.89f;

    /// <summary>Softer than this a tail is silence.</summary>
    const float Silence = 0.0005f;

    const int LastFade = Rate / 50;

    readonly float[] left = new float[(int)(seconds * Rate)], right = new float[(int)(seconds * Rate)];

    public void Play(Instrument instrument, IEnumerable<Note> notes, double volume, double side = 0)
    {
        var (onRight, onLeft) = Math.SinCos(Math.PI / 4 * (side + 1));
        // A piece strikes the same few keys over and over, so each take of them is worked out only once.
        var played = new Dictionary<Note, float[]>();
        foreach (var note in notes)
        {
            var length = instrument.Rings && note.From == note.To ? 0 : note.Length;
            var stroke = note with { Start = 0, Length = length, Level = Strength(note.Level) };
            var wave = played.TryGetValue(stroke, out var known) ? known : played[stroke] = instrument.Play(stroke with { Length = note.Length });
            var level = volume * note.Level;
            Lay(wave, left, (int)(note.Start * Rate), (float)(level * onLeft));
            Lay(wave, right, (int)(note.Start * Rate), (float)(level * onRight));
        }
    }

    /// <summary>Adds the room around the instruments, as loud as the given share of them. A loop begins in the echo of its end.</summary>
    public void Resound(Reverb room, float share)
    {
        var deepLeft = 0f;
        var deepRight = 0f;
        for (var i = loop ? -left.Length / 4 : 0; i < left.Length; i++)
        {
            // Deep notes stay out of the room: their echoes would only be muddy.
            var place = i < 0 ? i + left.Length : i;
            deepLeft += 0.03f * (left[place] - deepLeft);
            deepRight += 0.03f * (right[place] - deepRight);
            var (answerLeft, answerRight) = room.Answer(left[place] - deepLeft, right[place] - deepRight);
            if (i < 0) continue;
            left[i] += share * answerLeft;
            right[i] += share * answerRight;
        }
    }

    /// <summary>Turns the tape into a clip that is heard as loud as told.</summary>
    public SoundClip Finish(string name, double loudness)
    {
        var measured = new Loudness(left, right);
        var missing = loudness - (loop ? measured.Average : measured.LoudestMoment);
        var heard = (float)Math.Pow(10, missing / 20);
        var gain = HighestPeak / Math.Max(left.Max(Math.Abs), right.Max(Math.Abs));

        // Our music has nothing so high that half the samples would not hold it.
        var (onLeft, onRight, rate) = loop ? (Halve(left), Halve(right), Rate / 2) : (left, right, Rate);
        var frames = loop ? onLeft.Length : EndOfSound(heard);
        var samples = new short[frames * 2];
        for (var i = 0; i < frames; i++)
        {
            var fade = loop ? 1 : Math.Min(1, (float)(frames - 1 - i) / LastFade);
            samples[2 * i] = (short)MathF.Round(onLeft[i] * gain * fade * short.MaxValue);
            samples[2 * i + 1] = (short)MathF.Round(onRight[i] * gain * fade * short.MaxValue);
        }
        return new(name, rate, channels: 2, samples) { Gain = heard / gain };
    }

    /// <summary>Every other sample of a loop, smoothed so that nothing too high for them is heard as another tone.</summary>
    static float[] Halve(float[] wave)
    {
        var half = new float[wave.Length / 2];
        for (var i = 0; i < half.Length; i++) half[i] = (16 * wave[2 * i] + 9 * Pair(2 * i, 1) - Pair(2 * i, 3)) / 32;
        return half;

        float Pair(int at, int distance) => wave[(at + distance) % wave.Length] + wave[(at - distance + wave.Length) % wave.Length];
    }

    /// <summary>Soft, usual or strong: a note is not only louder then, but brighter.</summary>
    static double Strength(double level) => level < 0.8 ? 0.65 : level < 1.1 ? 1 : 1.3;

    void Lay(ReadOnlySpan<float> wave, Span<float> side, int start, float level)
    {
        for (var done = 0; done < wave.Length && (loop || start + done < side.Length);)
        {
            var to = side[((start + done) % side.Length)..];
            var from = wave.Slice(done, Math.Min(wave.Length - done, to.Length));
            Mix(from, to, level);
            done += from.Length;
        }
    }

    static void Mix(ReadOnlySpan<float> from, Span<float> to, float level)
    {
        var fromMany = MemoryMarshal.Cast<float, Vector<float>>(from);
        var toMany = MemoryMarshal.Cast<float, Vector<float>>(to);
        for (var i = 0; i < fromMany.Length; i++) toMany[i] += fromMany[i] * level;
        for (var i = fromMany.Length * Vector<float>.Count; i < from.Length; i++) to[i] += from[i] * level;
    }

    int EndOfSound(float gain)
    {
        var end = left.Length;
        while (end > 0 && Math.Max(Math.Abs(left[end - 1]), Math.Abs(right[end - 1])) * gain < Silence) end--;
        return Math.Min(left.Length, end + LastFade);
    }
}
