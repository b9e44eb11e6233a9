using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Measures the loudness and quality of sound effects and music, as the game plays them.</summary>
static class SoundBench
{
    /// <summary>The volume at which the game plays its music.</summary>
    const double MusicVolume = 0.5;

    /// <summary>Important sounds and their intended loudness in decibels.</summary>
    static readonly (string Moment, string Sound, double Loudness)[] moments =
    [
        ("a tile is tapped", "tileClick", -26),
        ("a covered tile is refused", "tileClickBlocked", -26),
        ("three match", "mergeSound", -21),
        ("the last tile is gone", "levelComplete", -18),
        ("the win screen", "LevelComplete", -21),
        ("a level is lost", "levelFailed", -21),
        ("a chest opens", "Sparkly Fairy Magic 2", -21),
    ];

    sealed record RenderedSound(string Name, SoundVariants Sound, double RenderSeconds)
    {
        public IEnumerable<SoundClip> Clips => Sound.TakesByStep.SelectMany(takes => takes);
        public double TotalSeconds => Clips.Sum(clip => clip.Seconds);
    }

    public static IEnumerable<Metric> Run()
    {
        Render(); // Warm up, so that one-time work is not measured.
        var sounds = Render();
        var effects = sounds.Where(sound => !IsMusic(sound)).ToList();
        var music = sounds.Where(IsMusic).ToList();

        var recordings = RecordedEffect.RecordAll();
        foreach (var (moment, sound, loudness) in moments)
        {
            var loudnesses =
                recordings.Where(each => each.Sound == sound).Select(each => each.Loudness).DefaultIfEmpty(double.NegativeInfinity).ToList();
            var worstLoudness = loudnesses.MaxBy(each => Math.Abs(each - loudness));
            yield return new($"heard when {moment}", $"{worstLoudness:0.0} dB", $"{loudness} by 1.6", Math.Abs(worstLoudness - loudness) <= 1.6);
        }
        var loudest = recordings.MaxBy(each => each.Loudness)!;
        yield return new("heard loudest", $"{loudest.Loudness} dB ({loudest.Sound})", "levelComplete", loudest.Sound == "levelComplete");
        var softest = recordings.MinBy(each => each.Loudness)!;
        yield return new("heard softest", $"{softest.Loudness} dB ({softest.Sound})", "at least -33", softest.Loudness >= -33);
        var highest = recordings.MaxBy(each => each.Peak)!;
        yield return new("highest peak of a sound", $"{ToDecibels(highest.Peak):0.0} dB ({highest.Sound})", "at most -1",
            ToDecibels(highest.Peak) <= -1);
        yield return MeasureWorst("music, as heard", music,
            sound => Loudness.Of(sound.First).Average + ToDecibels(sound.First.Gain * MusicVolume), "dB", -28.5);

        foreach (var piece in music)
        {
            var spectrum = new Spectrum(piece.Sound.First);
            var balance = spectrum.GetEnergy(500, 2000) - spectrum.GetEnergy(4000, 8000);
            yield return new($"{piece.Name}: 4 to 8 kHz below the middle", $"{balance:0.0} dB", "15 to 20", balance is >= 15 and <= 20);
        }
        foreach (var metric in MusicBench.Run()) yield return metric;
        yield return JingleBench.Run();
        foreach (var metric in OverlappingSoundBench.Run()) yield return metric;

        yield return MeasureWorst("loudest first or last sample", effects, sound => ToDecibels(GetPeakAtEnds(sound) / 32768), "dB", -60);
        yield return MeasureWorst("jump where a loop closes", music, MeasureLoopJump, "of the steepest wave beside it", 1);

        yield return MeasureWorst("memory for a minute of music", music,
            sound => sound.First.Samples.Length * sizeof(short) / 1e6 / (sound.First.Seconds / 60), "MB", 5.3);
        yield return GetRenderLoad("working out the effects", effects, 2);
        yield return GetRenderLoad("working out the music", music, 1.6);
        var mixingPercent = MeasureMixingLoad(effects) * 100;
        yield return new("mixing 40 voices", $"{mixingPercent:0.0} % of one core", "at most 10", mixingPercent <= 10);
    }

    /// <summary>Whether a sound is music, which lasts at least a minute.</summary>
    static bool IsMusic(RenderedSound sound) => sound.TotalSeconds >= 60;

    static List<RenderedSound> Render()
    {
        var library = new SoundLibrary { CachesMusic = true };
        var sounds = new List<RenderedSound>();
        foreach (var name in library.Names.Where(name => !SoundLibrary.Scores.Any(score => name.StartsWith($"{score.AllNames[0]} "))))
        {
            var timeBefore = Environment.CpuUsage.TotalTime;
            var sound = library.Render(name)!;
            var seconds = (Environment.CpuUsage.TotalTime - timeBefore).TotalSeconds;
            if (sounds.All(known => known.Sound != sound)) sounds.Add(new(name, sound, seconds));
        }
        return sounds;
    }

    static Metric GetRenderLoad(string name, List<RenderedSound> sounds, double maxPercent)
    {
        var percent = sounds.Sum(sound => sound.RenderSeconds) / sounds.Sum(sound => sound.TotalSeconds) * 100;
        return new(name, $"{percent:0.00} % of the time they play", $"at most {maxPercent}", percent <= maxPercent);
    }

    /// <summary>Returns the share of a core that is needed for mixing many sounds with different pitches.</summary>
    static double MeasureMixingLoad(List<RenderedSound> effects)
    {
        const double seconds = 20;
        var mixer = new Mixer();
        for (var i = 0; i < 40; i++) mixer.Play(effects[i % effects.Count].Sound.First, mixer.Effects, pitch: 1 + i % 8 / 8f, loop: true);
        var samples = new float[1024];
        var timeBefore = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < seconds * Mixer.Rate * 2 / samples.Length; i++) mixer.Mix(samples);
        return (Environment.CpuUsage.TotalTime - timeBefore).TotalSeconds / seconds;
    }

    static Metric MeasureWorst(string name, List<RenderedSound> sounds, Func<SoundVariants, double> measure, string unit, double max)
    {
        var worst = sounds.MaxBy(sound => measure(sound.Sound))!;
        return new(name, $"{measure(worst.Sound):0.##} {unit} ({worst.Name})", $"at most {max}", measure(worst.Sound) <= max);
    }

    static double ToDecibels(double amplitude) => 20 * Math.Log10(amplitude + 1e-6);

    static double GetPeakAtEnds(SoundVariants sound) =>
        sound.TakesByStep.SelectMany(takes => takes).Max(clip => GetPeak([.. clip.Samples[..2], .. clip.Samples[^2..]]));

    public static int GetPeak(ReadOnlySpan<short> samples)
    {
        var peak = 0;
        foreach (var sample in samples) peak = Math.Max(peak, Math.Abs((int)sample));
        return peak;
    }

    /// <summary>Returns the jump from the end of a loop to its beginning, relative to the largest step between samples nearby. A large jump is heard
    /// as a click.</summary>
    static double MeasureLoopJump(SoundVariants music)
    {
        var clip = music.First;
        var nearbySampleCount = clip.Rate / 10 * 2;
        var maxStep = 1;
        foreach (var samples in (short[][])[[.. clip.Samples[..nearbySampleCount]], [.. clip.Samples[^nearbySampleCount..]]])
            for (var i = 2; i < samples.Length; i++) maxStep = Math.Max(maxStep, Math.Abs(samples[i] - samples[i - 2]));
        return Math.Max(Math.Abs(clip.Samples[0] - clip.Samples[^2]), Math.Abs(clip.Samples[1] - clip.Samples[^1])) / (double)maxStep;
    }
}
