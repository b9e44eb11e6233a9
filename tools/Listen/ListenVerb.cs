using Trillium.Ads;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Writes sounds, music, or everything that is heard in a situation of the gallery to WAV files.</summary>
static class ListenVerb
{
    const string Folder = "artifacts/sounds";

    /// <summary>Number of seconds for which recording continues after the situation.</summary>
    const float SecondsAfter = 5;

    public static int Run(string[] names)
    {
        var library = new SoundLibrary(FilmTune.Sound);
        var gallery = Program.CreateGallery();
        Directory.CreateDirectory(Folder);
        foreach (var name in names)
        {
            var entry = gallery.Pictures.GetValueOrDefault(name) ?? gallery.Strips.GetValueOrDefault(name);
            if (entry is null && !library.Names.Contains(name))
            {
                Console.Error.WriteLine($"There is neither a sound nor a situation \"{name}\"; ./tool gallery --list shows the situations.");
                return 1;
            }
            var samples = entry is null ? RecordClip(library.Render(name)!.First) : RecordSituation(entry);
            WaveFile.Write($"{Folder}/{name}.wav", samples);
        }
        Console.WriteLine(names.Length > 0 ? $"{names.Length} files in {Folder}" : string.Join('\n', library.Names));
        return 0;
    }

    static float[] RecordClip(SoundClip clip)
    {
        var mixer = new Mixer();
        mixer.Play(clip, mixer.Effects);
        // The mixer returns stereo at its own sample rate, not at that of the clip.
        var samples = new float[(int)(clip.Seconds * Mixer.Rate) * 2];
        mixer.Mix(samples);
        return samples;
    }

    static float[] RecordSituation(Gallery.Entry entry)
    {
        using var logSubscription = Log.Capture(fault => throw new InvalidOperationException(fault), LogLevel.Error);
        using var fresh = new FreshGame(entry);
        // Generate music in advance, because the simulation runs faster than real time. Seasonal arrangements are generated
        // later and may be missing.
        foreach (var score in SoundLibrary.Scores) Sounds.I.GetOrRender(score.AllNames[0]);
        return fresh.RecordSound(entry.Steps(), SecondsAfter + entry.Seconds);
    }
}
