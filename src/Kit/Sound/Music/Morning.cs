using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>The home screen's usual music.</summary>
static class Morning
{
    public static readonly Score Score = new("MusicBG1", BeatsPerMinute: 84, BeatsPerBar: 4,
    [
        new("kalimba", Kalimba, 0.85, Pan: -0.15),
        new("flute", Flute, 0.28, Pan: 0.2),
        new("glass", Glass, 0.35, Pan: 0.4),
        new("harp", Harp, 0.2, Pan: 0.35, LowestKey: "a3"),
        new("marimba", Marimba, 0.4, Pan: -0.4, LowestKey: "a3"),
        new("strings", Strings, 0.11, LowestKey: "a3"),
        new("bass", Bass, 0.42, LowestKey: "e2"),
        new("bird", Bird, 0.06, Pan: -0.7),
        new("shaker", Shaker, 1.4, Pan: 0.3),
    ],
    PlayOrder: "A1 A2 B1 B2 A3 A4 C1 C2 D",
    Text: """
        A1
        chords  | D                    | Bm7                | Gadd9                | A7sus4 A           |
        kalimba | d5 e5 f#5 - - - a5 - | f#5 - - - d5 - - - | b4 c#5 d5 - - - g5 - | e5 - - - c#5 - - - |
        harp    | 1 3 4 5 6 5 4 3      | 1 3 4 5 6 5 4 3    | 1 3 4 5 6 5 4 3      | 1 3 4 5 - 4 3 -    |
        strings | 1+3+4                |
        bass    | 0 - - - - - c#3 -    | 0 - - - - - a2 -   | 0 - - - - - 0 -      | 0 - - - - - g2 -   |

        A2 like A1
        chords  | D/F#                 | G                   | Em7                  | A7sus4 A           |
        kalimba | d5 e5 f#5 - - - a5 - | b5 - a5 - g5 - d5 - | e5 - - f#5 g5 - e5 - | d5 - - - c#5 - - - |
        bass    | 0 - - - - - 0 -      | 0 - - - - - f#2 -   | 0 - - - - - 0 -      | 0 - - - 0 - - -    |

        B1
        chords  | G                   | A/G                  | F#m7                  | Bm7                 |
        flute   | b5 a5 g5 - - - d5 - | a5 g5 e5 - - - c#5 - | a5 f#5 e5 - - - c#5 - | d5 - - - - - f#5 -  |
        kalimba | .                   | .                    | .                     | . . . . f#4 b4 d5 - |
        harp    | 1 2 3 4 5 4 3 2     |
        strings | 1+3+4               |
        bass    | 0 - - - 0 - - -     |

        B2 like B1
        chords  | Em7                  | A7                   | Dadd9              | D                   |
        flute   | g5 f#5 e5 - - - b4 - | c#5 - e5 - g5 - a5 - | f#5 - - - - - e5 - | d5 - - - - - . .    |
        harp    | 1 2 3 4 5 4 3 2      | 1 3 2 4 3 5 4 3      | 1 2 3 5 4 - 3 -    | 1 3 4 5 - - - -     |
        kalimba | .                    | .                    | .                  | . . . . f#4 a4 d5 - |

        A3 like A1
        kalimba | d5 e5 f#5 - - - a5 b5 | a5 f#5 - - d5 - - - | b4 c#5 d5 - - - g5 a5 | g5 e5 - - c#5 - - - |
        harp    | 1 4 3 5 4 6 5 4 | 1 3 5 4 6 5 4 3 | 1 4 3 5 4 6 5 4 | 1 3 4 5 - 4 3 - |
        glass   | . . d6 - - - - - | . | . . d6 - - - - - | . . . . e6 - - - |
        marimba | . . 3 . . . 4 .  |

        A4 like A2
        chords  | D/F#                 | G                   | Em7 A                 | D                  |
        kalimba | d5 e5 f#5 - - - a5 - | b5 - a5 - g5 - d5 - | e5 - f#5 - e5 - c#5 - | d5 - - - - - . .   |
        bass    | 0 - - - - - 0 -      | 0 - - - - - f#2 -   | 0 - - - 0 - - -       | 0 - - - - - - -    |
        harp    | 1 4 3 5 4 6 5 4      | 1 3 5 4 6 5 4 3     | 1 - 4 - 5 - 4 -       | 1 3 4 5 6 - - -    |
        glass   | . . d6 - - - - -     | g6 - - - - - - -    | .                     | . . . . f#6 - a6 - |
        marimba | . . 3 . . . 4 .      |

        C1
        chords  | Bm7                 | A/C#                | D                   | G                  |
        kalimba | f#5 - - d5 - - b4 - | e5 - - c#5 - - a4 - | d5 - - f#5 - - a5 - | b5 - - g5 - - d5 - |
        flute   | .                   | .                   | a4 - - d5 - - f#5 - | g5 - - d5 - - b4 - |
        marimba | 1 . 3 4 . 3 4 .     |
        strings | 1+3+4               |
        bass    | 0 - - 0 - - 0 -     |
        shaker  | . . d8 . . . d8 d8? |

        C2 like C1
        chords  | Bm7                 | A/C#                | Em7                | A7sus4 A            |
        kalimba | f#5 - - d5 - - b4 - | e5 - - c#5 - - a4 - | b4 - - e5 - - g5 - | e5 - - d5 c#5 - - - |
        flute   | .                   | .                   | g4 - - b4 - - e5 - | a4 - - - - - - -    |
        marimba | 1 . 3 4 . 3 4 .     | 2 . 4 3 . 4 2 .     |
        bass    | 0 - - 0 - - 0 -     | 0 - - 0 - - - -     |
        shaker  | . . d8 . . . d8 d8? | . . d8 . d8? . d8 . |

        D
        chords  | D                          | G/D               | D                            | A7sus4           |
        glass   | . . . . a5 - d6 -          | . . . . b5 - d6 - | . . . . a5 - f#6 -           | . . . . e6 - - - |
        bird    | . . a6>f#7 . f#7>e7 d7 . . | .                 | . . a6>f#7 . f#7>e7 d7 d7? . | .                |
        harp    | 1 3 4 5 6 - - -            |
        strings | 1+3+4                      |
        bass    | 0 - - - - - - -            |
        """);
}
