namespace Trillium.Kit;

/// <summary>A part in a piece of music: instrument, volume, position from left (-1) to right (1), and the lowest key for notes of a chord.</summary>
public sealed record Musician(string Name, Instrument Instrument, double Volume, double Pan = 0, string LowestKey = "d4")
{
    /// <summary>Bars to repeat where the score has none for this musician: "| 1 . 3 . 4 . 3 . |". Each has eight words, of which three beats use
    /// six.</summary>
    public string DefaultBars { get; init; } = "| . |";

    /// <summary>Number of silent bars before each repetition of <see cref="DefaultBars"/>.</summary>
    public int RestBars { get; init; }

    internal string[] GetDefaultWords(int bar, int beats)
    {
        var bars = DefaultBars.Split('|')[1..^1];
        var index = bar % (RestBars + bars.Length) - RestBars;
        return index < 0 ? ["."] : [.. Score.Words(bars[index]).Take(2 * beats)];
    }
}
