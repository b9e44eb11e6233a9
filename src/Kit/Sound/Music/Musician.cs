namespace Trillium.Kit;

/// <summary>Who plays in a piece: how loud, where between left (-1) and right (1), and from which key upward the notes of a chord are
/// counted.</summary>
public sealed record Musician(string Name, Instrument Instrument, double Volume, double Side = 0, string Floor = "d4")
{
    /// <summary>The bars played over and over where the score says nothing else, in eight words each: "| 1 . 3 . 4 . 3 . |". A bar of three
    /// beats leaves out the last two.</summary>
    public string Habit { get; init; } = "| . |";

    /// <summary>For so many bars the musician rests before each turn of the habit.</summary>
    public int Rest { get; init; }

    internal string[] Usually(int bar, int beats)
    {
        var bars = Habit.Split('|')[1..^1];
        var place = bar % (Rest + bars.Length) - Rest;
        return place < 0 ? ["."] : [.. Score.Words(bars[place]).Take(2 * beats)];
    }
}
