using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>A lullaby for snowy levels.</summary>
static class Snowfall
{
    public static readonly Score Score = new("Christmas_Night", BeatsPerMinute: 76, BeatsPerBar: 3,
    [
        new("box", MusicBox, 0.75, Pan: -0.1),
        new("snow", Glass, 0.35, Pan: 0.4, LowestKey: "a4"),
        new("flute", Flute, 0.25, Pan: 0.15),
        new("harp", Harp, 0.22, Pan: -0.35, LowestKey: "a3"),
        new("strings", Strings, 0.12, LowestKey: "a3"),
        new("bass", Bass, 0.38, LowestKey: "e2"),
    ],
    PlayOrder: "A1 A2 A1 A3 B1 B2 C1 C2 A4 A3 D A5 A6 B3 B4 E1 E2 A7 A8 D",
    Text: """
        A1
        chords  | D               | G/D           | D              | A7sus4         |
        box     | a4 - d5 - f#5 - | g5 - - - d5 - | f#5 - - - a4 - | d5 - - b4 - -  |
        harp    | 1 - 3 - 4 -     | 1 - 4 - 3 -   | 1 - 3 - 5 -    | 1 - 3 - - -    |
        strings | 1+3+4           |
        bass    | 0 - - - - -     |

        A2 like A1
        chords  | Bm7             | F#m7          | G             | A             |
        box     | b4 - d5 - f#5 - | a5 - - - e5 - | d5 - - - b4 - | a4 - - - - -  |

        A3 like A1
        chords  | Bm7             | G             | Em7 A          | D            |
        box     | b4 - d5 - f#5 - | g5 - - - b4 - | e5 - - c#5 - - | d5 - - - - - |
        harp    | 1 - 3 - 5 -     | 1 - 4 - 3 -   | 1 - 3 - 4 -    | 1 - 3 - - -  |
        strings | 1+3+4           | 1+3+4         | 1+3+4 1+3+4    | 1+3+4        |
        bass    | 0 - - - - -     | 0 - - - - -   | 0 - - 0 - -    | 0 - - - - -  |

        A4 like A1
        box     | a4 - d5 - f#5 a5 | g5 - - - d5 - | f#5 - e5 - d5 a4 | d5 - - b4 - -  |
        snow    | .                | . . . . 5 -   | .                | . . . . 4 -    |

        A5 like A1
        flute   | a4 - d5 - f#5 - | g5 - - - d5 -  | f#5 - - - a4 - | d5 - - b4 - -   |
        box     | .               | . . . . b5 d6  | .              | . . . . e5 a5   |

        A6 like A3
        flute   | b4 - d5 - f#5 - | g5 - - - b4 -  | e5 - - c#5 - - | d5 - - - - -    |
        box     | .               | . . . . d6 b5  | .              | . . a5 - d6 -   |

        A7 like A4
        snow    | . . . . 6 5     | . . . . 5 -    | . . 6 5 4 3    | . . . . 4 -     |

        A8 like A3
        flute   | f#4? - - - - -  | g4? - - - - -  | g4? - - e4? - - | f#4? - - - - - |

        B1
        chords  | G             | D/F#         | Em7           | Bm7           |
        flute   | b4 - - - d5 - | a4 - - - - - | g4 - - - b4 - | f#4 - - - - - |
        harp    | 1 2 3 4 3 2   | 1 3 4 5 4 3  | 1 2 3 4 3 2   | 1 3 4 3 - -   |
        strings | 1+3+4         |
        bass    | 0 - - - - -   |

        B2 like B1
        chords  | G              | D/F#           | Em7 A          | D            |
        flute   | b4 - d5 - g5 - | f#5 - - - d5 - | b4 - - c#5 - - | d5 - - - - . |
        harp    | 1 2 3 4 3 2    | 1 3 4 5 4 3    | 1 2 3 4 - -    | 1 3 4 3 - -  |
        strings | 1+3+4          | 1+3+4          | 1+3+4 1+3+4    | 1+3+4        |
        bass    | 0 - - - - -    | 0 - - - - -    | 0 - - 0 - -    | 0 - - - - -  |

        B3 like B1
        box     | b4 - - d5 g5 - | a4 - - d5 f#5 - | g4 - - b4 e5 - | f#4 - - b4 d5 - |
        flute   | g5 - - - - -   | f#5 - - - - -   | e5 - - - - -   | d5 - - - - -    |

        B4 like B2
        box     | b4 - d5 - g5 - | f#5 - - - d5 -  | b4 - - c#5 - - | d5 - - - - .    |
        flute   | d5 - - - b5 -  | a5 - - - f#5 -  | g5 - - e5 - -  | f#5 - - - - .   |

        C1
        chords  | Bm          | F#m           | G             | D            |
        snow    | 6 5 4 3 2 1 | 6 4 6 3 4 1   | 6 5 4 3 2 1   | 5 4 3 2 - -  |
        box     | .           | . . . . a4 -  | d5 - - - b4 - | a4 - - - - - |
        strings | 1+3+4       |
        bass    | 0 - - - - - |

        C2 like C1
        chords  | Em           | Bm             | G             | A7sus4         |
        box     | . . . . g4 - | f#4 - - - b4 - | d5 - - - g5 - | e5 - - d5 - -  |

        D
        chords  | G/D         | D           | G/D         | D           |
        snow    | . . 4 - 3 - | . . 3 - 1 - | . . 4 - 3 - | . . 3 - 1 - |
        strings | 1+3+4       |
        bass    | 0 - - - - - |

        E1
        chords  | Em7             | F#m7          | G              | D/F#           |
        box     | g5 - f#5 - e5 - | a5 - - - e5 - | b5 - a5 - g5 - | f#5 - - - d5 - |
        harp    | 1 2 4 3 4 2     | 1 3 4 5 4 3   |
        strings | 1+3+4           |
        bass    | 0 - - - - -     |

        E2 like E1
        chords  | Em7             | Bm7           | G              | A7sus4         |
        box     | g5 - f#5 - e5 - | d5 - - - b4 - | d5 - e5 - g5 - | e5 - - d5 - -  |
        """);
}
