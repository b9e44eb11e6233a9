namespace Trillium.Kit;

/// <summary>A variation of the music, for example for a season or an event. It can be applied to every piece.</summary>
public sealed record Arrangement(string Name)
{
    /// <summary>Returns the name of a piece in this arrangement.</summary>
    public string GetName(string piece) => $"{piece} {Name}";

    /// <summary>Returns the name of the piece, without that of its arrangement.</summary>
    public static string GetPieceName(string name) => name.Split(' ')[0];

    public double TempoFactor { get; init; } = 1;

    /// <summary>Instruments to replace, and their replacements.</summary>
    public Dictionary<Instrument, Instrument> Substitutes { get; init; } = [];

    /// <summary>Semitones added to each of the twelve notes from c to b, for example to change major to minor.</summary>
    public int[] Transposition { get; init; } = new int[12];

    /// <summary>Additional musicians. They play their <see cref="Musician.DefaultBars"/> where the piece has no bars for them.</summary>
    public Musician[] ExtraMusicians { get; init; } = [];
}
