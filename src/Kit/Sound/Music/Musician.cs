namespace Trillium.Kit;

/// <summary>Who plays in a piece: how loud, where between left (-1) and right (1), and from which key upward the notes of a chord are counted.</summary>
public sealed record Musician(string Name, Instrument Instrument, double Volume, double Side = 0, string Floor = "d4")
{
    /// <summary>The seconds from one note of a chord to the next, as a hand runs over the strings.</summary>
    public double Roll { get; init; }
}
