namespace Trillium.Kit;

/// <summary>How a season or an event colours the music. Every piece can be played in each of them.</summary>
public sealed record Arrangement(string Name)
{
    /// <summary>The name under which a piece is played in it.</summary>
    public string Of(string piece) => $"{piece} {Name}";

    /// <summary>The piece that is played under a name, in whatever arrangements.</summary>
    public static string PieceOf(string name) => name.Split(' ')[0];

    /// <summary>How much faster the piece goes.</summary>
    public double Pace { get; init; } = 1;

    /// <summary>Who plays in place of whom.</summary>
    public Dictionary<Instrument, Instrument> Instead { get; init; } = [];

    /// <summary>By how many keys each note is raised, from c to b: thus major becomes minor.</summary>
    public int[] Raised { get; init; } = new int[12];

    /// <summary>Who joins in, with their <see cref="Musician.Habit"/>.</summary>
    public Musician[] Guests { get; init; } = [];
}
