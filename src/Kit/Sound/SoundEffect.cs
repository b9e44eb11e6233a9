using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A short sound: a few instruments that begin together. Each word of their notes lasts for the given milliseconds.</summary>
public sealed record SoundEffect(string Names, double Milliseconds, params Tune[] Tunes) : Sound(Names)
{
    /// <summary>How many decibels a take is louder than the first.</summary>
    static readonly double[] strokes = [0, -1.5, 1, -0.6];

    /// <summary>How hard a struck sound is played at each of its steps.</summary>
    internal static readonly double[] Blows = [0.6, 1, 1.4];

    /// <summary>The seconds for which the last note of a solo has the foreground; while it rings out the music comes back.</summary>
    const double LastNote = 0.2;

    /// <summary>How loud it is heard at its loudest, in decibels below the loudest possible. The music plays at -29.</summary>
    public double Loudness { get; init; } = Importance.Answer;

    /// <summary>The volume at which the game plays it. It is recorded so much louder that this does not change how it is heard.</summary>
    public double Volume { get; init; } = 1;

    /// <summary>How often it is recorded, up to four times, so that quick repeats differ.</summary>
    public int Takes { get; init; } = 1;

    /// <summary>How many steps of the scale it can climb, itself included.</summary>
    public int Steps { get; init; } = 1;

    /// <summary>Its steps are not higher but harder: <see cref="Sounds.Strike"/> chooses among them.</summary>
    public bool IsStruck { get; init; }

    /// <summary>It goes round in a circle: what rings past the end of its notes goes on at their beginning.</summary>
    public bool IsLoop { get; init; }

    /// <summary>For so many seconds it is not heard again, however often it is played: many soft sounds are a loud one.</summary>
    public double Gap { get; init; }

    /// <summary>The music steps back for it, and a solo before it ends.</summary>
    public bool IsSolo { get; init; }

    /// <summary>How much of the room is heard around the sound.</summary>
    public float Air { get; init; } = 0.12f;

    public override SoundVariants Render() => new(
        [.. Enumerable.Range(0, IsStruck ? Blows.Length : Steps)
            .Select(step => Enumerable.Range(0, Takes).Select(take => Render(step, take)).ToArray())],
        IsSolo ? Tunes.Max(tune => Notes(tune).Max(note => note.Start)) + LastNote : 0, Gap);

    SoundClip Render(int step, int take)
    {
        var parts = Tunes.Select(tune => (tune.Instrument, tune.Volume, Notes: Notes(tune, step, take))).ToList();
        var length = IsLoop
            ? Tunes.Max(tune => Score.Words(tune.Notes).Length) * Milliseconds / 1000
            : parts.Max(part => part.Notes.Max(note => note.Start + part.Instrument.Duration(note))) + 3 * Air;
        var recording = new Recording(length, IsLoop);
        foreach (var (instrument, volume, notes) in parts) recording.Play(instrument, notes, volume);
        recording.Resound(new Reverb(seconds: 0.8), Air);
        return recording.Finish(AllNames[0], Loudness + strokes[take] - 20 * Math.Log10(Volume));
    }

    internal List<Note> Notes(Tune tune, int step = 0, int take = 0) =>
        Phrase.Read(Score.Words(tune.Notes).Select((word, i) => new Step(word, i * Milliseconds / 1000, Milliseconds / 1000)))
            .ConvertAll(note => IsStruck
                ? note with { Level = note.Level * Blows[step], Take = take }
                : note with { From = Melody.Climb(note.From, step), To = Melody.Climb(note.To, step), Take = take });
}
