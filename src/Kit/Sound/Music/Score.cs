namespace Trillium.Kit;

/// <summary>A piece of music that goes round in a circle. Its text is made of sections; in each, every musician has a row of bars, and a row shorter
/// than the section starts over. A section "like" another begins as its copy.
/// <code>
/// A
/// chords | D          | G/B       |
/// harp   | 1 2 3 4    |
/// flute  | f#5 - a5 - | b5 - . d5 |
/// A2 like A
/// flute  | a5 - f#5 - | d5 - - -  |
/// </code></summary>
public sealed record Score(string Names, double BeatsPerMinute, int BeatsPerBar, Musician[] Musicians, string Form, string Text) : Sound(Names)
{
    const double Loudness = -23;
    const int BarsPerPhrase = 4;

    /// <summary>How much later than a clock would have it the second half of each beat comes, as a share of the beat.</summary>
    public double Swing { get; init; }

    /// <summary>By how many keys each note from c to b sounds higher than written.</summary>
    int[] Raised { get; init; } = new int[12];

    internal double SecondsPerBar => BeatsPerBar * 60 / BeatsPerMinute;

    public override SoundVariants Render()
    {
        var bars = Bars();
        var recording = new Recording(bars.Count * SecondsPerBar, loop: true);
        foreach (var musician in Musicians) recording.Play(musician.Instrument, Perform(musician, bars), musician.Volume, musician.Side);
        recording.Resound(new Reverb(seconds: 1.6), 0.16f);
        return new(recording.Finish(AllNames[0], Loudness));
    }

    /// <summary>The same piece in the colours of a season or an event.</summary>
    public Score In(Arrangement arrangement) => this with
    {
        Names = arrangement.Of(AllNames[0]),
        Raised = arrangement.Raised,
        BeatsPerMinute = BeatsPerMinute * arrangement.Pace,
        Musicians =
        [
            .. Musicians.Select(own => own with { Instrument = arrangement.Instead.GetValueOrDefault(own.Instrument, own.Instrument) }),
            .. arrangement.Guests,
        ],
    };

    /// <summary>Nobody plays like a clock: a phrase swells towards its middle, the first beat is the strongest, the fingers strike a chord one
    /// after the other, and every note comes a little late or soft.</summary>
    internal IEnumerable<Note> Perform(Musician musician, List<Bar> bars)
    {
        var hand = new Random(musician.Name.Aggregate(7, (seed, letter) => 31 * seed + letter));
        var finger = 0;
        var chord = -1.0;
        var steps = bars.SelectMany((bar, i) => bar.Steps(musician, i, BeatsPerBar, SecondsPerBar));
        foreach (var note in Phrase.Read(steps, Tuning.Key(musician.Floor)))
        {
            finger = note.Start == chord ? finger + 1 : 0;
            chord = note.Start;
            var beat = (note.Start + 0.001) % SecondsPerBar / SecondsPerBar * BeatsPerBar;
            var stress = beat < 0.01 ? 1 : beat % 1 < 0.01 ? 0.9 : 0.8;
            var late = beat % 1 is > 0.49 and < 0.51 ? Swing * SecondsPerBar / BeatsPerBar : 0;
            var swell = 0.88 + 0.17 * Math.Sin(Math.PI * (note.Start / SecondsPerBar / BarsPerPhrase % 1));
            yield return note with
            {
                From = note.From + Raised[(int)note.From % 12],
                To = note.To + Raised[(int)note.To % 12],
                Start = note.Start + late + 0.015 * finger + 0.01 * hand.NextDouble(),
                Level = note.Level * stress * swell * (0.92 + 0.16 * hand.NextDouble()),
                Take = hand.Next(3),
            };
        }
    }

    /// <summary>The whole piece, section after section in the order of its form.</summary>
    internal List<Bar> Bars()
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
        return [.. Form.Split(' ').SelectMany(name => Bars(sections[name]))];
    }

    static IEnumerable<Bar> Bars(Dictionary<string, string[]> rows) => rows["chords"].Select((chords, i) => new Bar(
        [.. Words(chords).Select(symbol => new Chord(symbol))],
        rows.Where(row => row.Key != "chords").ToDictionary(row => row.Key, row => Words(row.Value[i % row.Value.Length]))));

    internal static string[] Words(string cell) => cell.Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
