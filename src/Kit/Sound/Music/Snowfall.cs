using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>A lullaby for a winter night: a music box on the window sill, and snow that falls past it.</summary>
static class Snowfall
{
    public static readonly Score Score = new("Christmas_Night", BeatsPerMinute: 76, BeatsPerBar: 3,
    [
        new("box", MusicBox, 0.75, Side: -0.1),
        new("snow", Glass, 0.35, Side: 0.4, Floor: "a4"),
        new("flute", Flute, 0.25, Side: 0.15),
        new("harp", Harp, 0.22, Side: -0.35, Floor: "a3"),
        new("strings", Strings, 0.12, Floor: "a3"),
        new("bass", Bass, 0.38, Floor: "e2"),
    ],
    Form: "A1 A2 A1 A3 B1 B2 C1 C2 A4 A3 D",
    Text: """
        A1
        chords  | D               | G/D           | D              | A7sus4 A       |
        box     | a4 - d5 - f#5 - | g5 - - - d5 - | f#5 - - - a4 - | d5 - - c#5 - - |
        harp    | 1 - 3 - 4 -     |
        strings | 1+3+4           |
        bass    | 0 - - - - -     |

        A2 like A1
        chords  | Bm7             | F#m7          | G             | A             |
        box     | b4 - d5 - f#5 - | a5 - - - e5 - | d5 - - - b4 - | c#5 - - - - - |

        A3 like A1
        chords  | Bm7             | G             | Em7 A          | D            |
        box     | b4 - d5 - f#5 - | g5 - - - b4 - | e5 - - c#5 - - | d5 - - - - - |

        A4 like A1
        box     | a4 - d5 - f#5 a5 | g5 - - - d5 - | f#5 - e5 - d5 a4 | d5 - - c#5 - - |
        snow    | .                | . . . . 5 -   | .                | . . . . 4 -    |

        B1
        chords  | G             | D/F#         | Em7           | Bm7           |
        flute   | b4 - - - d5 - | a4 - - - - - | g4 - - - b4 - | f#4 - - - - - |
        harp    | 1 2 3 4 3 2   |
        strings | 1+3+4         |
        bass    | 0 - - - - -   |

        B2 like B1
        chords  | G              | D/F#           | Em7 A          | D            |
        flute   | b4 - d5 - g5 - | f#5 - - - d5 - | b4 - - c#5 - - | d5 - - - - . |

        C1
        chords  | Bm          | F#m           | G             | D            |
        snow    | 6 5 4 3 2 1 |
        box     | .           | . . . . c#5 - | d5 - - - b4 - | a4 - - - - - |
        strings | 1+3+4       |
        bass    | 0 - - - - - |

        C2 like C1
        chords  | Em           | Bm             | G             | A7sus4 A       |
        box     | . . . . g4 - | f#4 - - - b4 - | d5 - - - g5 - | e5 - - c#5 - - |

        D
        chords  | G/D         | D           | G/D         | D           |
        snow    | . . 4 - 3 - | . . 3 - 1 - | . . 4 - 3 - | . . 3 - 1 - |
        strings | 1+3+4       |
        bass    | 0 - - - - - |
        """);
}
