using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>The colours that the year and its events lend to the music.</summary>
public static class Arrangements
{
    public static readonly Arrangement Winter = new("winter")
    {
        Pace = 0.96,
        Instead = { [Kalimba] = MusicBox, [MusicBox] = Glass, [Shaker] = Sleigh },
        Guests = [new("bells", Sleigh, 1.2, Side: 0.2) { Habit = "| a6 . a6? . a6 . a6? a6? | a6 . a6? . a6 . a6? . |" }],
    };

    public static readonly Arrangement Easter = new("easter")
    {
        Instead = { [Marimba] = Harp },
        Guests =
        [
            new("bird", Bird, 0.12, Side: -0.7) { Habit = "| . | . . a6>d7 . e7>d7 d7 . . | . | . | . | . . . . b6>d7 d7? . . | . |" },
            new("sun", Triangle, 0.2, Side: 0.5) { Habit = "| d6 . . . . . . . | . | . | . |" },
        ],
    };

    public static readonly Arrangement Race = new("race")
    {
        Pace = 1.08,
        Guests =
        [
            new("hoofs", Knock, 0.5, Side: -0.3) { Habit = "| d5 . a4? d5 . a4? d5 . | d5 . a4? d5 d5? a4? d5 . |" },
            new("snare", Leaf, 0.7, Side: 0.2) { Habit = "| . . d7 . . d7? d7 . | . . d7 . d7? . d7 d7? |" },
        ],
    };

    public static readonly Arrangement Ladybirds = new("ladybirds")
    {
        Instead = { [Kalimba] = Marimba, [Marimba] = Kalimba },
        Guests = [new("dots", Drop, 0.8, Side: 0.4, Floor: "d5") { Habit = "| . . . . . 3 . 4 | . | . . . 4 . 3 . . | . |" }],
    };

    internal static readonly Arrangement[] All = [Winter, Easter, Race, Ladybirds];
}
