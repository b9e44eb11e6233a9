using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>The music of a level. It leaves room to think: few notes, long breaths, and a quiet pulse of wood below them.</summary>
static class Glade
{
    public static readonly Score Score = new("MusicBG2", BeatsPerMinute: 78, BeatsPerBar: 4,
    [
        new("kalimba", Kalimba, 0.75, Side: 0.15),
        new("flute", Flute, 0.22, Side: -0.25),
        new("glass", Glass, 0.5, Side: 0.45),
        new("marimba", Marimba, 0.4, Side: -0.3, Floor: "d4"),
        new("harp", Harp, 0.19, Side: 0.35, Floor: "a3"),
        new("strings", Strings, 0.13, Floor: "a3"),
        new("bass", Bass, 0.4, Floor: "e2"),
    ],
    Form: "A1 A2 B1 B2 A3 A2 C1 C2 B3 B4 D1 D2",
    Text: """
        A1
        chords  | Dadd9              | Dadd9             | Gadd9              | Gadd9            |
        kalimba | a4 - - - d5 - e5 - | f#5 - - - - - . . | b4 - - - d5 - e5 - | d5 - - - - - . . |
        marimba | 1 - 4? 3 - 4? 5? - |
        strings | 1+3+4              |
        bass    | 0 - - - - - - -    |

        A2 like A1
        chords  | Bm7                 | Bm7              | Gadd9              | A7sus4           |
        kalimba | f#5 - - - e5 - d5 - | b4 - - - - - . . | a4 - - - b4 - d5 - | e5 - - - - - . . |

        B1 like A1
        chords  | Gadd9              | Gadd9            | D/F#                | D/F#              |
        kalimba | .                  | . . . . . . b5 - | .                   | . . . . . . a5 -  |
        flute   | g4 - - - b4 - d5 - | d5 - - - - - . . | f#4 - - - a4 - d5 - | f#5 - - - - - . . |

        B2 like B1
        chords  | Em7                | Em7              | A7sus4             | A                 |
        kalimba | .                  | . . . . . . g5 - | .                  | . . . . . . e5 -  |
        flute   | g5 - - - e5 - d5 - | b4 - - - - - . . | a4 - - - d5 - e5 - | c#5 - - - - - . . |

        A3 like A1
        kalimba | a4 - - - d5 - e5 - | f#5 - - - e5 - d5 - | b4 - - - d5 - e5 - | d5 - - - b4 - . . |

        B3 like B1
        kalimba | .                  | . . . . b5 - a5 - | .                   | . . . . a5 - f#5 - |

        B4 like B2
        kalimba | .                  | . . . . g5 - e5 - | .                  | . . . . e5 - a5 - |

        C1
        chords  | Bm7                | Bm7              | F#m7               | F#m7             |
        glass   | f#5 - - - - - d6 - | b5 - - - - - . . | e5 - - - - - c#6 - | a5 - - - - - . . |
        harp    | 1 3 4 5 6 5 4 3    |
        strings | 1+3+4              |
        bass    | 0 - - - - - - -    |

        C2 like C1
        chords  | Gadd9             | Gadd9            | A7sus4            | A                 |
        glass   | d5 - - - - - b5 - | g5 - - - - - . . | e5 - - - - - a5 - | c#6 - - - - - . . |

        D1 like C1
        chords  | Dadd9               | Gadd9            | Dadd9              | Gadd9            |
        glass   | .                   | . . d6 - - - - - | .                  | . . b5 - - - - - |
        kalimba | a4 - - d5 - - f#5 - | .                | a4 - - d5 - - e5 - | .                |
        harp    | 1 - 3 - 4 - 3 -     |

        D2 like D1
        chords  | Bm7                 | Gadd9            | A7sus4             | A7sus4           |
        kalimba | b4 - - d5 - - f#5 - | .                | a4 - - d5 - - e5 - | .                |
        glass   | .                   | . . d6 - - - - - | .                  | . . e6 - - - - - |
        """);
}
