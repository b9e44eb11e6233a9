namespace Trillium.Kit;

/// <summary>A piece of music that is played in a loop. Its text consists of sections with rows of bars, for the chords and for musicians; shorter
/// rows are repeated. A section "like" another starts as its copy.
/// <code>
/// A
/// chords | D          | G/B       |
/// harp   | 1 2 3 4    |
/// flute  | f#5 - a5 - | b5 - . d5 |
/// A2 like A
/// flute  | a5 - f#5 - | d5 - - -  |
/// </code></summary>
public sealed record Score(string Names, double BeatsPerMinute, int BeatsPerBar, Musician[] Musicians, string PlayOrder, string Text) : Sound(Names)
{
    /// <summary>Average loudness in decibels relative to the maximum.</summary>
    const double Loudness = -23;
    const int BarsPerPhrase = 4;

    /// <summary>Delay of the second half of each beat, relative to the length of a beat.</summary>
    public double Swing { get; init; }

    /// <summary>Semitones added to each of the twelve notes from c to b.</summary>
    int[] Transposition { get; init; } = new int[12];

    internal double SecondsPerBar => BeatsPerBar * 60 / BeatsPerMinute;

    public override SoundVariants Render()
    {
        var bars = ReadBars();
        var recording = new Recording(bars.Count * SecondsPerBar, loop: true);
        foreach (var musician in Musicians) recording.AddNotes(musician.Instrument, Perform(musician, bars), musician.Volume, musician.Pan);
        recording.AddReverb(new Reverb(seconds: 1.6), 0.16f);
        return new(recording.Finish(AllNames[0], Loudness));
    }

    /// <summary>Returns the piece in an arrangement.</summary>
    public Score Arrange(Arrangement arrangement) => this with
    {
        Names = arrangement.GetName(AllNames[0]),
        Transposition = arrangement.Transposition,
        BeatsPerMinute = BeatsPerMinute * arrangement.TempoFactor,
        Musicians =
        [
            .. Musicians.Select(each => each with { Instrument = arrangement.Substitutes.GetValueOrDefault(each.Instrument, each.Instrument) }),
            .. arrangement.ExtraMusicians,
        ],
    };

    /// <summary>Reads a musician's notes and makes them sound human: time and loudness vary slightly.</summary>
    internal IEnumerable<Note> Perform(Musician musician, List<Bar> bars)
    {
        var random = new Random(musician.Name.Aggregate(7, (seed, letter) => 31 * seed + letter));
        var indexInChord = 0;
        var chordStart = -1.0;
        var timedWords = bars.SelectMany((bar, i) => bar.GetTimedWords(musician, i, BeatsPerBar, SecondsPerBar));
        foreach (var note in NoteParser.Read(timedWords, Tuning.Key(musician.LowestKey)))
        {
            indexInChord = note.Start == chordStart ? indexInChord + 1 : 0;
            chordStart = note.Start;
            var beat = (note.Start + 0.001) % SecondsPerBar / SecondsPerBar * BeatsPerBar;
            var stress = beat < 0.01 ? 1 : beat % 1 < 0.01 ? 0.9 : 0.8;
            var swingDelay = beat % 1 is > 0.49 and < 0.51 ? Swing * SecondsPerBar / BeatsPerBar : 0;
            var swell = 0.88 + 0.17 * Math.Sin(Math.PI * (note.Start / SecondsPerBar / BarsPerPhrase % 1));
            yield return note with
            {
                From = note.From + Transposition[(int)note.From % 12],
                To = note.To + Transposition[(int)note.To % 12],
                Start = note.Start + swingDelay + 0.015 * indexInChord + 0.01 * random.NextDouble(),
                Level = note.Level * stress * swell * (0.92 + 0.16 * random.NextDouble()),
                Take = random.Next(3),
            };
        }
    }

    /// <summary>Returns all bars of the piece, in the order in which they are played.</summary>
    internal List<Bar> ReadBars()
    {
        var sections = new Dictionary<string, Dictionary<string, string[]>>();
        Dictionary<string, string[]> rows = [];
        foreach (var line in Text.Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var cells = line.Split('|', StringSplitOptions.TrimEntries);
            var heading = cells[0].Split(" like ");
            if (cells.Length > 1) rows[cells[0]] = cells[1..^1];
            else sections[heading[0]] = rows = heading.Length > 1 ? new(sections[heading[1]]) : [];
        }
        return [.. PlayOrder.Split(' ').SelectMany(name => CreateBars(sections[name]))];
    }

    static IEnumerable<Bar> CreateBars(Dictionary<string, string[]> rows) => rows["chords"].Select((chords, i) => new Bar(
        [.. SplitWords(chords).Select(symbol => new Chord(symbol))],
        rows.Where(row => row.Key != "chords").ToDictionary(row => row.Key, row => SplitWords(row.Value[i % row.Value.Length]))));

    internal static string[] SplitWords(string cell) => cell.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
