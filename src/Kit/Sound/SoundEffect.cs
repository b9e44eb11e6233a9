using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A sound effect, played by one or more instruments. Their notes are words such as "d5", each of which lasts
/// <paramref name="NoteMilliseconds"/>.</summary>
public sealed record SoundEffect(string Names, double NoteMilliseconds, params Tune[] Tunes) : Sound(Names)
{
    /// <summary>Loudness of each take (a slightly different version) relative to the first one, in decibels.</summary>
    static readonly double[] takeLoudness = [0, -1.5, 1, -0.6];

    /// <summary>Strengths at which a struck sound is rendered: soft, normal and hard. A harder strike sounds brighter.</summary>
    internal static readonly double[] StrikeLevels = [0.6, 1, 1.4];

    /// <summary>Time after the start of the last note until the music gets louder again, in seconds.</summary>
    const double LastNoteDuckTime = 0.2;

    /// <summary>Loudness of the loudest moment, or average loudness of a loop, in decibels relative to the maximum.</summary>
    public double Loudness { get; init; } = EffectLoudness.Feedback;

    /// <summary>The volume that callers usually pass to <see cref="Sounds.Play"/>. The sound is rendered louder to compensate for it.</summary>
    public double UsualVolume { get; init; } = 1;

    /// <summary>Number of slightly different versions, up to four, so that quick repetitions vary.</summary>
    public int Takes { get; init; } = 1;

    /// <summary>Number of pitches, including the first. Each is one step higher on the <see cref="EffectScale"/>.</summary>
    public int PitchCount { get; init; } = 1;

    /// <summary>Whether the sound is rendered in several strengths instead of pitches, for <see cref="Sounds.Strike"/>.</summary>
    public bool IsStruck { get; init; }

    /// <summary>Whether the sound is rendered for playback in a loop: notes that ring beyond the end continue at the beginning.</summary>
    public bool IsLoop { get; init; }

    /// <summary>Minimum time between two playbacks, in seconds. Many soft sounds at once would be loud.</summary>
    public double MinInterval { get; init; }

    /// <summary>Whether the music gets quieter while the sound plays.</summary>
    public bool DucksMusic { get; init; }

    public float ReverbLevel { get; init; } = 0.12f;

    public override SoundVariants Render() => new(
        [.. Enumerable.Range(0, IsStruck ? StrikeLevels.Length : PitchCount)
            .Select(pitchOrStrength => Enumerable.Range(0, Takes).Select(take => Render(pitchOrStrength, take)).ToArray())],
        DucksMusic ? Tunes.Max(tune => ReadNotes(tune).Max(note => note.Start)) + LastNoteDuckTime : 0, MinInterval);

    SoundClip Render(int pitchOrStrength, int take)
    {
        var parts = Tunes.Select(tune => (tune.Instrument, tune.Volume, Notes: ReadNotes(tune, pitchOrStrength, take))).ToList();
        var seconds = IsLoop
            ? Tunes.Max(tune => Score.SplitWords(tune.Notes).Length) * NoteMilliseconds / 1000
            : parts.Max(part => part.Notes.Max(note => note.Start + part.Instrument.Duration(note))) + 3 * ReverbLevel;
        var recording = new Recording(seconds, IsLoop);
        foreach (var (instrument, volume, notes) in parts) recording.AddNotes(instrument, notes, volume);
        recording.AddReverb(new Reverb(seconds: 0.8), ReverbLevel);
        return recording.Finish(AllNames[0], Loudness + takeLoudness[take] - 20 * Math.Log10(UsualVolume));
    }

    internal List<Note> ReadNotes(Tune tune, int pitchOrStrength = 0, int take = 0) =>
        NoteParser.Read(Score.SplitWords(tune.Notes).Select((word, i) => new Step(word, i * NoteMilliseconds / 1000, NoteMilliseconds / 1000)))
            .ConvertAll(note => IsStruck
                ? note with { Level = note.Level * StrikeLevels[pitchOrStrength], Take = take }
                : note with { From = EffectScale.Raise(note.From, pitchOrStrength), To = EffectScale.Raise(note.To, pitchOrStrength), Take = take });
}
