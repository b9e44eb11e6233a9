using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>The home screen's music during the Christmas season.</summary>
static class Lanterns
{
    public static readonly Score Score = new("MusicBGXmas", BeatsPerMinute: 112, BeatsPerBar: 4,
    [
        new("box", MusicBox, 0.7, Pan: -0.15),
        new("bells", Glass, 0.5, Pan: 0.35),
        new("flute", Flute, 0.25, Pan: 0.15),
        new("harp", Harp, 0.18, Pan: -0.35, LowestKey: "d3"),
        new("marimba", Marimba, 0.4, Pan: 0.4, LowestKey: "a3"),
        new("strings", Strings, 0.12, LowestKey: "a3"),
        new("bass", Bass, 0.45, LowestKey: "e2"),
        new("sleigh", SleighBells, 1.3, Pan: 0.2),
    ],
    PlayOrder: "A1 A2 A5 A2 B1 B2 A3 A4 C1 C2 B3 B2 R",
    Text: """
        A1
        chords  | D                       | D                   | G                   | A                   |
        box     | d5 - a5 - f#5 - d5 e5   | f#5 - a5 - d6 - - - | b5 - g5 - d5 - g5 - | a5 - e5 - c#5 - - - |
        harp    | 0 . 4+5+6 . 3 . 4+5+6 . | 0 . 4+5+6 . 3 4 5 . | 0 . 5+6 . 4 . 5+6 . | 0 . 4+5+6 . 3 . 4 5 |
        bass    | d3 - . . a2 - . .       | d3 - . . a2 - . .   | g2 - . . d3 - . .   | a2 - . . e3 - . .   |

        A2 like A1
        chords  | D                     | Bm                   | Em7 A                | D                |
        box     | d5 - a5 - f#5 - d5 e5 | f#5 - b5 - d6 - b5 - | g5 - e5 - c#5 - e5 - | d5 - - - . . . . |
        bass    | d3 - . . a2 - . .     | b2 - . . f#2 - . .   | e2 - . . a2 - . .    | d3 - . . a2 - . . |

        B1
        chords  | G                     | D/F#                | Em7                  | D                   |
        flute   | b5 - - a5 g5 - d5 -   | a5 - - f#5 d5 - - - | g5 - - f#5 e5 - b4 - | d5 - f#5 - a5 - - - |
        marimba | 1 . 3 . 4 . 3 .       | 1 . 4 . 3 . 4 .     |
        strings | 1+3+4                 |
        bass    | 0 - - - 0 - - -       |
        sleigh  | d8 . . . d8? . d8? .  | d8 . . . d8? . . .  |

        B2 like B1
        chords  | G                   | D/F#                 | Em7                 | A7                   |
        flute   | b5 - - a5 g5 - d5 - | a5 - - f#5 d5 - a4 - | b4 - e5 - g5 - b5 - | a5 - g5 - e5 - c#5 - |
        marimba | 1 . 3 . 5 . 4 .     | 1 . 3 4 . 3 4 .      |
        sleigh  | .                   |

        A3 like A1
        bells   | d6 - - - - - - - | . | d6 - - - - - - - | e6 - - - - - - - |
        strings | 1+3+4            |
        sleigh  | d8 . d8? . d8 . d8? d8? | d8 . d8? . d8 . d8? . |

        A4 like A2
        bells   | d6 - - - - - - - | f#6 - - - - - - - | . | . . a5 - d6 - f#6 - |
        strings | 1+3+4            |
        sleigh  | d8 . d8? . d8 . d8? d8? | d8 . d8? . d8 . d8? . |

        A5 like A1
        box     | d5 - a5 - f#5 e5 d5 e5 | f#5 - a5 - d6 - a5 - | b5 - g5 - d5 e5 g5 - | a5 - e5 - c#5 - - - |
        sleigh  | d8 . d8? . d8 . d8? d8? | d8 . d8? . d8 . d8? . |

        B3 like B1
        bells   | . . . . d6 - - - | . . . . f#6 - - - | . . . . e6 - - - | . . . . a5 - d6 - |

        R
        chords  | D                     | G/D                 | D                    | A7sus4              |
        bells   | .                     | . . . . d6 - - -    | .                    | . . . . e6 - - -    |
        harp    | 0 . 4+5+6 . . . 5 .   | 0 . 4+5+6 . . . 4 . |
        strings | 1+3+4                 |
        bass    | 0 - - - - - - -       |

        C1
        chords  | D                    | A/C#                 | Bm                    | F#m                    |
        bells   | f#5 - a5 - d6 - - -  | c#6 - - b5 a5 - e5 - | d5 - f#5 - b5 - - -   | a5 - - b5 c#6 - - -    |
        strings | 1+3+4                |
        bass    | 0 - - - 0 - - -      |
        sleigh  | d8 . . . d8? . . .   |

        C2 like C1
        chords  | G                   | D/F#                  | Em7                 | A7sus4 A             |
        bells   | b5 - - a5 g5 - d5 - | a5 - - g5 f#5 - d5 -  | g5 - a5 - b5 - e5 - | d5 - e5 - c#5 - - -  |
        """);
}
