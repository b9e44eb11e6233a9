using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>Arrangements for seasons and events.</summary>
public static class Arrangements
{
    public static readonly Arrangement Winter = new("winter")
    {
        TempoFactor = 0.96,
        Substitutes = { [Kalimba] = MusicBox, [MusicBox] = Glass },
        ExtraMusicians =
        [
            new("jingles", SleighBells, 1.2, Pan: 0.2)
            {
                RestBars = 12, DefaultBars = "| a6 . a6? . a6 . a6? a6? | a6 . a6? . a6 . a6? . | a6 . . a6? a6 . a6? . | a6 . . . . . . . |",
            },
        ],
    };

    public static readonly Arrangement Easter = new("easter")
    {
        Substitutes = { [Marimba] = Harp },
        ExtraMusicians =
        [
            new("robin", Bird, 0.12, Pan: -0.7)
            {
                RestBars = 2, DefaultBars = "| . | . . a6>d7 . e7>d7 d7 . . | . | . | . | . . . . b6>d7 d7? . . | . |",
            },
            new("sun", Triangle, 0.2, Pan: 0.5) { DefaultBars = "| d6 . . . . . . . | . | . | . |" },
        ],
    };

    public static readonly Arrangement Race = new("race")
    {
        TempoFactor = 1.08,
        ExtraMusicians =
        [
            new("hoofs", Knock, 0.5, Pan: -0.3)
            {
                RestBars = 12, DefaultBars = "| d5 . a4? d5 . a4? d5 . | d5 . a4? d5 d5? a4? d5 . | d5 . a4? a4? d5 . a4? . | d5 . a4? . d5 . . . |",
            },
            new("snare", Leaf, 0.7, Pan: 0.2)
            {
                RestBars = 12, DefaultBars = "| . . d7 . . d7? d7 . | . . d7 . d7? . d7 d7? | . . d7 . . d7? d7 d7? | . . d7 . d7 . . . |",
            },
        ],
    };

    public static readonly Arrangement Ladybirds = new("ladybirds")
    {
        Substitutes = { [Kalimba] = Marimba, [Marimba] = Kalimba },
        ExtraMusicians =
        [
            new("dots", Drop, 0.8, Pan: 0.4, LowestKey: "d5") { DefaultBars = "| . . . . . 3 . 4 | . | . . . 4 . 3 . . | . |" },
            new("feet", Shaker, 3, Pan: -0.3)
            {
                RestBars = 4, DefaultBars = "| d8? d8? . . d8 . . . | . . . . d8? d8? . d8 | . | d8 . d8? d8? . . . . | . | . . d8? d8? d8 . . . |",
            },
        ],
    };

    /// <summary>Adds the sounds of distant fireworks.</summary>
    public static readonly Arrangement NewYear = new("newyear")
    {
        TempoFactor = 1.03,
        Substitutes = { [Kalimba] = MusicBox, [MusicBox] = Glass, [Marimba] = Kalimba },
        ExtraMusicians =
        [
            new("rocket", Wind, 0.25, Pan: -0.6) { RestBars = 8, DefaultBars = "| . | . | . . . . . d6>d7 - - | . | . | . | . | . |" },
            new("sparks", Glass, 0.3, Pan: -0.5, LowestKey: "a5")
            {
                RestBars = 8, DefaultBars = "| . | . | . | 6 4? 5? 3? 4? 2? . 1? | . | . | . | . |",
            },
            new("cheers", Triangle, 0.25, Pan: 0.5) { DefaultBars = "| d6 . . . . . . . | . | . | . | d6 . . . d6? . . . | . | . | . |" },
        ],
    };

    /// <summary>Adds a heartbeat and soft strings.</summary>
    public static readonly Arrangement Valentine = new("valentine")
    {
        TempoFactor = 0.93,
        Substitutes = { [Kalimba] = Harp, [Harp] = Kalimba },
        ExtraMusicians =
        [
            new("heart", Drum, 0.5) { DefaultBars = "| . | . | . | . | d3 d3? . . . . . . | d3 d3? . . . . . . | d3 d3? . . . . . . | . |" },
            new("warmth", Strings, 0.08, LowestKey: "d4")
            {
                DefaultBars = "| 3 - - - 3 - - - | 3 - - - 3 - - - | 2 - - - 2 - - - | 3 - - - 3 - - - |",
            },
            new("silk", Shaker, 4, Pan: -0.2) { DefaultBars = "| . . d8? . . . d8 . | . . . . . . d8? . | . . d8? . . . d8 . | . | . | . | . | . |" },
        ],
    };

    /// <summary>Adds falling leaves and a little wind.</summary>
    public static readonly Arrangement Autumn = new("autumn")
    {
        TempoFactor = 0.96,
        Substitutes = { [Kalimba] = Marimba, [Marimba] = Harp, [Glass] = Kalimba },
        ExtraMusicians =
        [
            new("leaf", Kalimba, 0.25, Pan: 0.6, LowestKey: "a4") { DefaultBars = "| . | . | . | . . . 6 . 5 4 3 | . | . | . | . |" },
            new("rustle", Leaf, 2, Pan: -0.2)
            {
                DefaultBars = "| . | . | . | . | d8? . . d8 . . d8? . | . | d8? . d8? d8 . . . . | . . . . . . d8? . |",
            },
            new("wind", Wind, 0.12, Pan: -0.5) { DefaultBars = "| . | . | . . . . a6>d7 - - - | d7>a6 - - - . . . . | . | . | . | . |" },
        ],
    };

    /// <summary>Changes the music to minor, and adds soft steps and an owl.</summary>
    public static readonly Arrangement Halloween = new("halloween")
    {
        TempoFactor = 0.94,
        // Changes D major to E minor, without the note c, which is dissonant with the sound effects.
        Transposition = [2, 1, 2, 1, 2, 1, 1, 2, 1, 2, 1, 3],
        Substitutes = { [Kalimba] = Marimba, [Marimba] = Harp, [MusicBox] = Glass, [Glass] = MusicBox },
        ExtraMusicians =
        [
            new("owl", Flute, 0.12, Pan: 0.7) { DefaultBars = "| . | . | . | . . . . a4? . a4>e4 - | . | . | . | . |" },
            new("tiptoe", Knock, 0.4, Pan: -0.4) { DefaultBars = "| . | . | . | . | . | e4? . . . a3? . . . | . | e4? . a3? . e4? . . . |" },
            new("broom", Shaker, 3.6, Pan: -0.1) { DefaultBars = "| d8 . . d8? . . d8 . | . | d8 . . d8? . . d8? d8? | . | . | . | . | . |" },
        ],
    };

    /// <summary>Adds humming and tapping, as at a large table.</summary>
    public static readonly Arrangement Thanksgiving = new("thanksgiving")
    {
        TempoFactor = 0.97,
        Substitutes = { [Kalimba] = Harp, [Harp] = Marimba, [Marimba] = Kalimba, [Glass] = Kalimba },
        ExtraMusicians =
        [
            new("humming", Flute, 0.1, Pan: -0.4, LowestKey: "d4")
            {
                DefaultBars = "| . | . | . | . | 2 - - - 2 - - - | 2 - - - 2 - . . | 3 - - - 3 - - - | 2 - - - 2 - . . |",
            },
            new("table", Knock, 0.4, Pan: 0.3) { DefaultBars = "| . | . | d4 . . . a3? . . . | d4 . . a3? d4 . . . | . | . | . | . |" },
            new("claps", Leaf, 1.7, Pan: -0.3) { DefaultBars = "| . . d8 . . . d8 . | . . d8 . . . d8 d8? | . | . | . | . | . | . |" },
        ],
    };

    internal static readonly Arrangement[] All = [Winter, Easter, Race, Ladybirds, NewYear, Valentine, Autumn, Halloween, Thanksgiving];
}
