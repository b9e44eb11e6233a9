using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>Music for the map of a feast.</summary>
static class WindingRoad
{
    public static readonly Score Score = new("WindingRoad", BeatsPerMinute: 104, BeatsPerBar: 4,
    [
        new("kalimba", Kalimba, 0.75, Pan: 0.1),
        new("flute", Flute, 0.3, Pan: -0.2),
        new("glass", Glass, 0.3, Pan: 0.45),
        new("harp", Harp, 0.24, Pan: 0.35, LowestKey: "a3"),
        new("marimba", Marimba, 0.42, Pan: -0.4, LowestKey: "a3"),
        new("strings", Strings, 0.11, LowestKey: "a3"),
        new("bass", Bass, 0.44, LowestKey: "e2"),
        new("bird", Bird, 0.06, Pan: -0.7),
        new("steps", Leaf, 1, Pan: -0.1),
        new("shaker", Shaker, 2.3, Pan: 0.3),
        new("drum", Drum, 0.5, Pan: 0.1),
    ],
    PlayOrder: "A1 A2 A3 A4 B1 B2 R A5 A6 E Z",
    Text: """
        A1
        chords  | D                      | G D/F#               | Em7                   | A7sus4 A            |
        kalimba | f#5 - d5 - e5 f#5 d5 - | b4 - d5 - a4 - - -   | b4 - d5 - e5 f#5 a5 - | f#5 - - e5 - - . .  |
        harp    | . . 2+3 . . . 2+3 .    | . . 2+3 . . . 2+3 .  | . . 2+3 . . . 2+3 .   | . . 2+3 . . . 3+4 . |
        bass    | d3 - - . a2 - - .      | 0 - - . 0 - - .      | e2 - - . g2 - - .     | a2 - - . b2 - c#3 . |
        steps   | a6 . . . a6? . . .     | a6 . . . a6? . a6? . | a6 . . . a6? . . .    | a6? . . . . . . .   |

        A2 like A1
        chords  | D                      | G D/F#              | Em7 A7                 | D                 |
        kalimba | f#5 - d5 - e5 f#5 d5 - | b4 - d5 - a4 - - -  | b4 - g5 - f#5 e5 c#5 - | d5 - - - - - . .  |
        harp    | . . 2+3 . . . 2+3 .    | . . 2+3 . . . 2+3 . | . . 2+3 . . . 3+4 .    | . . 3 4 5 - - -   |
        bass    | d3 - - . a2 - - .      | 0 - - . 0 - - .     | 0 - - . 0 - - .        | d3 - - . a2 - - . |

        A3 like A1
        kalimba | a4 - f#4 - g4 a4 f#4 - | g4 - - - d4 - - -     | g4 - - - b4 - - -      | d5 - - - a4 - - -   |
        flute   | f#5 - d5 - e5 f#5 d5 - | b4 - d5 - a4 - - -    | b4 - d5 - e5 f#5 a5 b5 | a5 - f#5 e5 - - . . |
        harp    | .                      |
        marimba | . . 3 . . . 3 2        | . . 3 . . . 2 .       | . . 3 . . . 4 3        | . . 4 . . 3 1 .     |
        strings | 1+2+3                  | 1+2+3 1+2+3           | 1+2+4                  | 1+2+3 1+3+4         |
        bass    | d3 - - . a2 - - .      | 0 - - . 0 - - .       | e2 - - . g2 - - .      | a2 - - . g2 - - .   |
        shaker  | . . d8? . . . d8 .     | . . d8? . . . d8? d8? |
        drum    | d3? . . . . . . .      | d3? . . . d3? . . .   |

        A4 like A3
        chords  | D                      | G D/F#             | Em7 A7                 | D                   |
        kalimba | a4 - f#4 - g4 a4 f#4 - | g4 - - - d4 - - -  | g4 - b4 - a4 g4 e4 -   | f#4 - - - - - . .   |
        flute   | f#5 - d5 - e5 f#5 d5 - | b4 - d5 - a4 - - - | b4 - g5 - f#5 e5 c#5 - | d5 - - - - - . .    |
        strings | 1+2+3                  | 1+2+3 1+2+3        | 1+2+4 1+3+4            | 1+2+3               |
        bass    | d3 - - . a2 - - .      | 0 - - . 0 - - .    | 0 - - . 0 - - .        | d3 - - . a2 - f#2 . |

        B1
        chords  | G                   | D/F#                 | Em7                 | Bm7                  |
        kalimba | g4 b4 a4 d5 - - . . | a4 d5 b4 f#5 - - . . | b4 e5 d5 g5 - - . . | d5 f#5 e5 a5 - - - . |
        glass   | . . . . . . d6 -    | . . . . . . f#6 -    | . . . . . . g6 -    | .                    |
        harp    | 1 . 3 . 4 . 3 .     | 1 . 3 . 4 . 5 .      |
        strings | 1+3+4               |
        bass    | 0 - - - - - 0 .     |
        steps   | a6? . . . a6? . . . |

        B2 like B1
        chords  | G                   | D/F#                 | Em7                     | A7sus4              |
        kalimba | . . . . . . d5 b4   | . . . . . . d5 a4    | .                       | . . . . a4 b4 d5 e5 |
        flute   | b5 - a5 g5 b5 - . . | a5 - g5 f#5 a5 - . . | g5 - f#5 e5 g5 - f#5 e5 | d5 - - e5 - - . .   |
        glass   | .                   |
        harp    | 1+3 . . . 3+4 . . . |

        R
        chords  | A7sus4           | D/A                  | A7sus4          | A7              |
        harp    | 1 - 3 - 4 - - -  | 1 - 3 - 4 - - -      | 1 - 3 - 5 - - - | 1 3 4 5 - - - - |
        strings | 1+3+4            |
        bass    | a2 - - - - - - - |
        bird    | .                | . . . a6>d7 . d7 . . | .               | .               |

        A5 like A1
        kalimba | f#5 - d5 - e5 f#5 d5 - | b4 - d5 - a4 - - -   | b4 - d5 - e5 f#5 a5 - | f#5 - - e5 - - . . |
        flute   | a4 - - - - - - -       | d5 - - - d5 - a4 -   | g4 - - - b4 - - -     | d5 - - - a4 - - -  |
        marimba | 1 . 3 . . 4 3 .        | 1 . 3 . 2 . 3 .      | 1 . 3 . . 4 3 4       | . 3 4 . 3 . 1 .    |
        strings | 1+2+3                  | 1+2+3 1+2+3          | 1+2+4                 | 1+2+3 1+3+4        |
        shaker  | . . d8? . . . d8 .     | . . d8? . d8? . d8 . |
        drum    | d3? . . . . . d3? .    | d3? . . . d3? . . .  |

        A6 like A5
        chords  | D                      | G D/F#              | Em7 A7                 | Bm7                 |
        kalimba | f#5 - d5 - e5 f#5 d5 - | b4 d5 - b4 a4 - - - | b4 - g5 - f#5 e5 c#5 - | d5 - - - - - . .    |
        flute   | a4 - - - - - - -       | d5 - - - d5 - - -   | b4 - - - a4 - g4 -     | f#4 - - - - - . .   |
        harp    | . . 2+3 . . . 2+3 .    | . . 2+3 . . . 2+3 . | . . 2+3 . . . 3+4 .    | . . 2+3 . . . 3+4 . |
        strings | 1+2+3                  | 1+2+3 1+2+3         | 1+2+4 1+3+4            | 2+3+4               |
        bass    | d3 - - . a2 - - .      | 0 - - . 0 - - .     | 0 - - . 0 - - .        | b2 - - . f#2 - - .  |

        E like A5
        chords  | G D/F#              | Em7 A7                  | D                   | G/D                 |
        kalimba | b4 - d5 - a4 - - -  | b4 - b5 - g5 f#5 e5 c#5 | d5 - - - - - - -    | .                   |
        flute   | d5 - - - d5 - - -   | b4 - - - a4 - - -       | a4 - - - - - - .    | .                   |
        glass   | .                   | .                       | . . . . a5 - d6 -   | .                   |
        harp    | . . 2+3 . . . 2+3 . | . . 2+3 . . . 3+4 .     | . . 2+3 . . . 2+3 . | . . 2+3 . . . 2+3 . |
        marimba | 1 . 3 . 2 . 3 .     | 1 . 3 . 4 . 3 .         | 1 . . 3 . . 4 .     | .                   |
        strings | 1+2+3 1+2+3         | 1+2+4 1+3+4             | 1+2+3               | 1+2+3               |
        bass    | 0 - - . 0 - - .     | 0 - - . 0 - - .         | d3 - - . a2 - - .   | d3 - - . g2 - - .   |
        steps   | a6 . . . a6? . . .  |

        Z
        chords  | D                   | G/D               | D                 | A7sus4              |
        harp    | 1 . 3 . 4 . 3 .     | 1 . 3 . 4 . 5 .   | 1 . 3 . 4 . 6 .   | 5 . 3 . 4 - - -     |
        bass    | d3 - - . a2 - - .   | d3 - - . g2 - - . | d3 - - . a2 - - . | a2 - - . b2 - c#3 . |
        steps   | a6? . . . a6? . . . |
        """)
    { Swing = 0.13 };
}
