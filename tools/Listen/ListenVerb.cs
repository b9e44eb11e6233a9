using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Writes sounds as they are heard into files that any player plays: by its name a sound or a piece of music, or all that happens
/// in a situation of the gallery.</summary>
static class ListenVerb
{
    const string Folder = "artifacts/sounds";

    /// <summary>How long is listened on when the situation stands.</summary>
    const float After = 5;

    public static int Run(string[] names)
    {
        var book = new SoundBook();
        var gallery = new Gallery();
        Program.RegisterPictures(gallery);
        Directory.CreateDirectory(Folder);
        foreach (var name in names)
        {
            var moment = gallery.Pictures.GetValueOrDefault(name) ?? gallery.Strips.GetValueOrDefault(name);
            if (moment is null && !book.Names.Contains(name))
            {
                Console.Error.WriteLine($"There is neither a sound nor a situation \"{name}\"; ./tool gallery --list tells the situations.");
                return 1;
            }
            var samples = moment is null ? Play(book.Render(name)!.First) : Listen(moment);
            WaveFile.Write($"{Folder}/{name}.wav", samples);
        }
        Console.WriteLine(names.Length > 0 ? $"{names.Length} files in {Folder}" : string.Join('\n', book.Names));
        return 0;
    }

    static float[] Play(SoundClip clip)
    {
        var mixer = new Mixer();
        mixer.Play(clip, mixer.Effects);
        // Music is stored with half as many samples a second.
        var samples = new float[(int)(clip.Seconds * Mixer.Rate) * 2];
        mixer.Mix(samples);
        return samples;
    }

    static float[] Listen(Gallery.Moment moment)
    {
        using var listening = Log.Listen(fault => throw new InvalidOperationException(fault), LogLevel.Error);
        using var fresh = new FreshGame(moment);
        // Time goes faster here than music is worked out.
        foreach (var score in SoundBook.Scores) Sounds.I.Find(score.AllNames[0]);
        return fresh.Listen(moment.Steps(), After + moment.Seconds);
    }
}
