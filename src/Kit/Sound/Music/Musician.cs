namespace Trillium.Kit;

/// <summary>A part in a piece of music: its instrument, volume and position from left (-1) to right (1), and the lowest key from which the notes of a
/// chord are counted.</summary>
public sealed record Musician(string Name, Instrument Instrument, double Volume, double Pan = 0, string LowestKey = "d4")
{
    /// <summary>Bars to repeat where the score has none for this musician, with eight words each: "| 1 . 3 . 4 . 3 . |". In a bar of three beats the
    /// last two words are skipped.</summary>
    public string DefaultBars { get; init; } = "| . |";

    /// <summary>Number of silent bars before each repetition of <see cref="DefaultBars"/>.</summary>
    public int RestBars { get; init; }

    internal string[] GetDefaultWords(int bar, int beats)
    {
        var bars = DefaultBars.Split('|')[1..^1];
        var place = bar % (RestBars + bars.Length) - RestBars;
        return place < 0 ? ["."] : [.. Score.Words(bars[place]).Take(2 * beats)];
    }
}
