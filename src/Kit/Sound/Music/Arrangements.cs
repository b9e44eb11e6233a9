using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>The colours that the year and its events lend to the music.</summary>
public static class Arrangements
{
    public static readonly Arrangement Winter = new("winter")
    {
        Pace = 0.96,
        Instead = { [Kalimba] = MusicBox, [MusicBox] = Glass },
        Guests =
        [
            new("bells", Sleigh, 1.2, Side: 0.2)
            {
                Rest = 12, Habit = "| a6 . a6? . a6 . a6? a6? | a6 . a6? . a6 . a6? . | a6 . . a6? a6 . a6? . | a6 . . . . . . . |",
            },
        ],
    };

    public static readonly Arrangement Easter = new("easter")
    {
        Instead = { [Marimba] = Harp },
        Guests =
        [
            new("bird", Bird, 0.12, Side: -0.7) { Rest = 2, Habit = "| . | . . a6>d7 . e7>d7 d7 . . | . | . | . | . . . . b6>d7 d7? . . | . |" },
            new("sun", Triangle, 0.2, Side: 0.5) { Habit = "| d6 . . . . . . . | . | . | . |" },
        ],
    };

    public static readonly Arrangement Race = new("race")
    {
        Pace = 1.08,
        Guests =
        [
            new("hoofs", Knock, 0.5, Side: -0.3)
            {
                Rest = 12, Habit = "| d5 . a4? d5 . a4? d5 . | d5 . a4? d5 d5? a4? d5 . | d5 . a4? a4? d5 . a4? . | d5 . a4? . d5 . . . |",
            },
            new("snare", Leaf, 0.7, Side: 0.2)
            {
                Rest = 12, Habit = "| . . d7 . . d7? d7 . | . . d7 . d7? . d7 d7? | . . d7 . . d7? d7 d7? | . . d7 . d7 . . . |",
            },
        ],
    };

    public static readonly Arrangement Ladybirds = new("ladybirds")
    {
        Instead = { [Kalimba] = Marimba, [Marimba] = Kalimba },
        Guests =
        [
            new("dots", Drop, 0.8, Side: 0.4, Floor: "d5") { Habit = "| . . . . . 3 . 4 | . | . . . 4 . 3 . . | . |" },
            new("feet", Shaker, 3, Side: -0.3)
            {
                Rest = 4, Habit = "| d8? d8? . . d8 . . . | . . . . d8? d8? . d8 | . | d8 . d8? d8? . . . . | . | . . d8? d8? d8 . . . |",
            },
        ],
    };

    /// <summary>A rocket rises and bursts, far off.</summary>
    public static readonly Arrangement NewYear = new("newyear")
    {
        Pace = 1.03,
        Instead = { [Kalimba] = MusicBox, [MusicBox] = Glass, [Marimba] = Kalimba },
        Guests =
        [
            new("rocket", Wind, 0.25, Side: -0.6) { Rest = 8, Habit = "| . | . | . . . . . d6>d7 - - | . | . | . | . | . |" },
            new("sparks", Glass, 0.3, Side: -0.5, Floor: "a5") { Rest = 8, Habit = "| . | . | . | 6 4? 5? 3? 4? 2? . 1? | . | . | . | . |" },
            new("cheers", Triangle, 0.25, Side: 0.5) { Habit = "| d6 . . . . . . . | . | . | . | d6 . . . d6? . . . | . | . | . |" },
        ],
    };

    /// <summary>A heart beats, and a second voice stays close to the first.</summary>
    public static readonly Arrangement Valentine = new("valentine")
    {
        Pace = 0.93,
        Instead = { [Kalimba] = Harp, [Harp] = Kalimba },
        Guests =
        [
            new("heart", Drum, 0.5) { Habit = "| . | . | . | . | d3 d3? . . . . . . | d3 d3? . . . . . . | d3 d3? . . . . . . | . |" },
            new("warmth", Strings, 0.08, Floor: "d4") { Habit = "| 3 - - - 3 - - - | 3 - - - 3 - - - | 2 - - - 2 - - - | 3 - - - 3 - - - |" },
            new("silk", Shaker, 4, Side: -0.2) { Habit = "| . . d8? . . . d8 . | . . . . . . d8? . | . . d8? . . . d8 . | . | . | . | . | . |" },
        ],
    };

    /// <summary>Leaves come down, one now and then, and the wind looks after them.</summary>
    public static readonly Arrangement Autumn = new("autumn")
    {
        Pace = 0.96,
        Instead = { [Kalimba] = Marimba, [Marimba] = Harp, [Glass] = Kalimba },
        Guests =
        [
            new("leaf", Kalimba, 0.25, Side: 0.6, Floor: "a4") { Habit = "| . | . | . | . . . 6 . 5 4 3 | . | . | . | . |" },
            new("rustle", Leaf, 2, Side: -0.2) { Habit = "| . | . | . | . | d8? . . d8 . . d8? . | . | d8? . d8? d8 . . . . | . . . . . . d8? . |" },
            new("wind", Wind, 0.12, Side: -0.5) { Habit = "| . | . | . . . . a6>d7 - - - | d7>a6 - - - . . . . | . | . | . | . |" },
        ],
    };

    /// <summary>Everything in a friendly minor, on tiptoe, with an owl that asks who is there.</summary>
    public static readonly Arrangement Halloween = new("halloween")
    {
        Pace = 0.94,
        // D major becomes E minor, without the notes that the game's effects would rub against.
        Raised = [2, 1, 2, 1, 2, 1, 1, 2, 1, 2, 1, 3],
        Instead = { [Kalimba] = Marimba, [Marimba] = Harp, [MusicBox] = Glass, [Glass] = MusicBox },
        Guests =
        [
            new("owl", Flute, 0.12, Side: 0.7) { Habit = "| . | . | . | . . . . a4? . a4>e4 - | . | . | . | . |" },
            new("tiptoe", Knock, 0.4, Side: -0.4) { Habit = "| . | . | . | . | . | e4? . . . a3? . . . | . | e4? . a3? . e4? . . . |" },
            new("broom", Shaker, 3.6, Side: -0.1) { Habit = "| d8 . . d8? . . d8 . | . | d8 . . d8? . . d8? d8? | . | . | . | . | . |" },
        ],
    };

    /// <summary>Everyone at the long table hums along and taps on it.</summary>
    public static readonly Arrangement Thanksgiving = new("thanksgiving")
    {
        Pace = 0.97,
        Instead = { [Kalimba] = Harp, [Harp] = Marimba, [Marimba] = Kalimba, [Glass] = Kalimba },
        Guests =
        [
            new("humming", Flute, 0.1, Side: -0.4, Floor: "d4")
            {
                Habit = "| . | . | . | . | 2 - - - 2 - - - | 2 - - - 2 - . . | 3 - - - 3 - - - | 2 - - - 2 - . . |",
            },
            new("table", Knock, 0.4, Side: 0.3) { Habit = "| . | . | d4 . . . a3? . . . | d4 . . a3? d4 . . . | . | . | . | . |" },
            new("claps", Leaf, 1.7, Side: -0.3) { Habit = "| . . d8 . . . d8 . | . . d8 . . . d8 d8? | . | . | . | . | . | . |" },
        ],
    };

    /// <summary>The last half minute under a clock: the same notes at the same pace over a closer pulse. It goes along with each of the others,
    /// and comes first in the name: "Workshop last winter".</summary>
    public static readonly Arrangement LastSeconds = new("last")
    {
        Guests =
        [
            new("pulse", Marimba, 0.35, Side: -0.25, Floor: "a3") { Habit = "| 1 1? 2 1? 1 1? 3 1? | 1 1? 2 1? 3 1? 2 1? |" },
            new("ticking", Knock, 0.3, Side: 0.4) { Habit = "| d4 . a3? . d4? . a3? . |" },
            new("heart", Drum, 0.5) { Habit = "| d3 . . . d3? . . . | d3 . . . d3? . d3? . |" },
        ],
    };

    internal static readonly Arrangement[] All = [Winter, Easter, Race, Ladybirds, NewYear, Valentine, Autumn, Halloween, Thanksgiving];
}
