namespace Trillium.Kit;

/// <summary>One instrument's part in a piece of music: its volume, and its position from left (-1) to right (1). Numbers in the score are notes of
/// the current chord, counted from LowestKey upwards.</summary>
public sealed record Musician(string Name, Instrument Instrument, double Volume, double Pan = 0, string LowestKey = "d4")
{
    /// <summary>Bars to repeat where the score has none for this musician, such as "| 1 . 3 . 4 . 3 . |". Of these eight words, only the first six
    /// are played in music with three beats per bar.</summary>
    public string DefaultBars { get; init; } = "| . |";

    /// <summary>Number of silent bars that come before <see cref="DefaultBars"/> each time.</summary>
    public int RestBars { get; init; }

    internal string[] GetDefaultWords(int barIndex, int beatsPerBar)
    {
        var bars = DefaultBars.Split('|')[1..^1];
        var index = barIndex % (RestBars + bars.Length) - RestBars;
        return index < 0 ? ["."] : [.. Score.SplitWords(bars[index]).Take(2 * beatsPerBar)];
    }
}
