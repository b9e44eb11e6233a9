using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Listens to every sound of the game with the ears of a machine.</summary>
static class SoundBench
{
    /// <summary>A sound of this length or more is music, which goes round in a loop.</summary>
    const double Music = 30;

    sealed record Sound(SoundClip Clip, double Seconds, Loudness Loudness);

    public static IEnumerable<Measure> Run()
    {
        Render(); // The first time includes the compiler's work.
        var sounds = Render();
        var effects = sounds.Where(sound => sound.Clip.Seconds < Music).ToList();
        var music = sounds.Where(sound => sound.Clip.Seconds >= Music).ToList();

        yield return Worst("highest peak", sounds, sound => Decibels(Peak(sound.Clip.Samples)), "dB", -1);
        yield return Worst("loudest first or last sample", effects, sound => Decibels(Ends(sound.Clip)), "dB", -60);
        yield return Worst("jump where a loop closes", music, sound => Seam(sound.Clip), "of the steepest wave beside it", 1);

        var loudest = effects.Max(sound => sound.Loudness.LoudestMoment);
        yield return Worst("effect softer than the loudest", effects, sound => loudest - sound.Loudness.LoudestMoment, "dB", 6);
        var softest = effects.Min(sound => sound.Loudness.LoudestMoment);
        yield return Worst("music louder than the softest effect", music, sound => sound.Loudness.Average - softest, "dB", 0);

        yield return Effort("working out the effects", effects, 2);
        yield return Effort("working out the music", music, 1.6);
        var mixing = MixingLoad(effects) * 100;
        yield return new("mixing 40 voices", $"{mixing:0.0} % of one core", "at most 10", mixing <= 10);
    }

    static List<Sound> Render()
    {
        var book = new SoundBook();
        var sounds = new List<Sound>();
        foreach (var name in book.Names)
        {
            var start = Environment.CpuUsage.TotalTime;
            var clip = book.Render(name)!;
            var seconds = (Environment.CpuUsage.TotalTime - start).TotalSeconds;
            if (sounds.All(sound => sound.Clip != clip)) sounds.Add(new(clip, seconds, Loudness.Of(clip)));
        }
        return sounds;
    }

    static Measure Effort(string name, List<Sound> sounds, double highest)
    {
        var share = sounds.Sum(sound => sound.Seconds) / sounds.Sum(sound => sound.Clip.Seconds) * 100;
        return new(name, $"{share:0.00} % of the time they play", $"at most {highest}", share <= highest);
    }

    /// <summary>The share of a core that mixing takes while many sounds play, each at another pitch.</summary>
    static double MixingLoad(List<Sound> effects)
    {
        const double seconds = 20;
        var mixer = new Mixer();
        for (var i = 0; i < 40; i++) mixer.Play(effects[i % effects.Count].Clip, mixer.Effects, pitch: Melody.Pitch(i % 8), loop: true);
        var samples = new float[1024];
        var start = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < seconds * Mixer.Rate * 2 / samples.Length; i++) mixer.Mix(samples);
        return (Environment.CpuUsage.TotalTime - start).TotalSeconds / seconds;
    }

    static Measure Worst(string name, List<Sound> sounds, Func<Sound, double> figure, string unit, double highest)
    {
        var worst = sounds.MaxBy(figure)!;
        return new(name, $"{figure(worst):0.##} {unit} ({worst.Clip.Name})", $"at most {highest}", figure(worst) <= highest);
    }

    static double Decibels(int sample) => 20 * Math.Log10((sample + 0.01) / 32768);

    static int Peak(ReadOnlySpan<short> samples)
    {
        var peak = 0;
        foreach (var sample in samples) peak = Math.Max(peak, Math.Abs((int)sample));
        return peak;
    }

    static int Ends(SoundClip clip) => Math.Max(Peak(clip.Samples[..2]), Peak(clip.Samples[^2..]));

    /// <summary>The step from the last sample to the first, compared with the largest step within a tenth of a second around them.</summary>
    static double Seam(SoundClip clip)
    {
        var near = clip.Rate / 10 * 2;
        var steepest = 1;
        foreach (var samples in (short[][])[[.. clip.Samples[..near]], [.. clip.Samples[^near..]]])
            for (var i = 2; i < samples.Length; i++) steepest = Math.Max(steepest, Math.Abs(samples[i] - samples[i - 2]));
        return Math.Max(Math.Abs(clip.Samples[0] - clip.Samples[^2]), Math.Abs(clip.Samples[1] - clip.Samples[^1])) / (double)steepest;
    }
}
