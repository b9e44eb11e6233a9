using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>Quiet music for the pages of rankings and teams.</summary>
static class Picnic
{
    public static readonly Score Score = new("Picnic", BeatsPerMinute: 72, BeatsPerBar: 4,
    [
        new("flute", Flute, 0.24, Pan: -0.25),
        new("kalimba", Kalimba, 0.6, Pan: 0.25),
        new("marimba", Marimba, 0.6, Pan: -0.1, LowestKey: "f#3"),
        new("harp", Harp, 0.24, Pan: 0.35, LowestKey: "f#3"),
        new("strings", Strings, 0.12, LowestKey: "f#3"),
        new("bass", Bass, 0.42, LowestKey: "e2"),
        new("grass", Shaker, 1.5, Pan: -0.5),
        new("breeze", Wind, 0.08, Pan: 0.5),
        new("bird", Bird, 0.04, Pan: -0.75),
    ],
    PlayOrder: "A1 A2 A3 A4 B1 B2 R C1 C2 S A5 A6 E",
    Text: """
        A1
        chords  | D G                   | Em7              | Gmaj7           | Dadd9           |
        flute   | . a4 a4 a4 b4 - f#4 - | e4 - - - - - . . | .               | .               |
        harp    | 1 - 3 - - - - -       | 1 - 3 - 4 - - -  | 1 - 3 - 4 - - - | 1 - 3 - 5 - - - |
        strings | 1+2+3 1+2+3           | 1+2+3            | 1+3+4           | 1+3+4           |
        bass    | 0 - - - 0 - - -       | 0 - - - - - - -  | 0 - - - - - - - | 0 - - - - - - - |

        A2 like A1
        chords  | A7sus4 D              | G                | Em7             | A7sus4          |
        flute   | . e4 e4 e4 f#4 - a4 - | b4 - - - - - . . | .               | .               |
        harp    | 1 - 2 - 1 - 3 -       | 1 - 3 - 4 - 3 -  | 1 - 2 - 4 - - - | 1 - 2 - 4 - - - |
        strings | 1+2+3 1+2+3           | 1+2+3            | 1+2+3           | 1+2+3           |

        A3 like A1
        chords  | D Em7                   | G                | D/F#            | G               |
        flute   | .                       |
        kalimba | . f#4 f#4 f#4 g4 - d4 - | b3 - - - - - . . | .               | .               |
        harp    | 1 - 3 - - - - -         | 1 - 3 - 4 - 2 -  | 1 - 3 - 4 - - - | 1 - 3 - 4 - - - |
        strings | 1+2+3 1+2+3             | 1+2+3            | 1+2+3           | 1+2+3           |

        A4 like A1
        chords  | Em7 A                 | D                | Gmaj7                | Dadd9           |
        flute   | .                     |
        kalimba | . d4 d4 d4 e4 - c#4 - | d4 - - - - - . . | .                    | .               |
        harp    | 1 - 2 - 1 - 3 -       | 1 - 3 - 4 - - -  | 1 - 3 - 4 - - -      | 1 - 3 - 5 - - - |
        strings | 1+2+3 1+2+3           | 1+2+3            | 1+3+4                | 1+3+4           |
        bass    | 0 - - - 0 - - -       | 0 - - - - - - -  | 0 - - - - - - -      | 0 - - - - - - - |
        bird    | .                     | .                | . . . a6>d7 . d7 . . | .               |

        R
        chords  | Bm7             | G                    | D/F#                | Em7                 |
        harp    | 1 - 4 - 3 - - - | 1 - 3 - 4 - - -      | 1 - 3 - 4 - 5 -     | 1 - 4 - 3 - - -     |
        strings | 1+2+3           |
        bass    | 0 - - - - - - - |
        breeze  | .               | .                    | . . . . c8>e8 - - - | e8>c8 - - - - . . . |
        bird    | .               | . . . a6>d7 . d7 . . | .                   | .                   |

        B1
        chords  | Bm7                  | G                   | D/F#                 | Em7                 |
        flute   | . b4 b4 a4 f#4 - - - | .                   | . a4 a4 f#4 d4 - - - | .                   |
        kalimba | .                    | . g4 g4 d4 b3 - - - | .                    | . g4 g4 e4 b3 - - - |
        harp    | 1 - - - 3+4 - - -    |
        strings | 1+2+3                |
        bass    | 0 - - - - - - -      |
        grass   | . . d8 . . . d8? .   | . . d8 . . . . .    |

        B2 like B1
        chords  | G                   | D                 | Em7                  | A7sus4 A           |
        flute   | b4 - - a4 b4 - d5 - | a4 - - - - - . .  | g4 - - f#4 g4 - b4 - | e4 - - - - - . .   |
        kalimba | g4 - - - g4 - b4 -  | f#4 - - - - - . . | e4 - - - e4 - g4 -   | d4 - - - c#4 - . . |
        strings | 1+2+3               | 1+2+3             | 1+2+3                | 1+2+3 1+2+3        |

        C1
        chords  | Em7                  | D/F#               | G                   | D                 |
        marimba | e4 - - f#4 g4 - b4 - | a4 - - f#4 - - . . | b4 - - g4 d4 - e4 - | f#4 - - - - - . . |
        harp    | 1+3 - - - - - - -    |
        strings | 1+2+3                |
        bass    | 0 - - - - - - -      | 0 - - - - - - -    | 0 - - - - - a2 -    | 0 - - - - - f#2 - |
        grass   | . . d8? . . . d8 .   | . . d8? . . . . .  |

        C2 like C1
        chords  | Em7                  | Bm7                  | Em7                  | A7sus4           |
        marimba | e4 - - f#4 g4 - b4 - | d5 - - b4 a4 - f#4 - | g4 - - f#4 e4 - d4 - | e4 - - - - - . . |
        bass    | 0 - - - - - a2 -     | 0 - - - - - f#2 -    | 0 - - - g2 - - -     | 0 - - - - - - -  |

        S like R
        chords  | D               | G/D             | D               | A7sus4          |
        harp    | 1 - - 3 4 - - - | 1 - - 3 4 - - - | 1 - - 3 5 - - - | 1 - - 2 4 - - - |
        bird    | .               |

        A5
        chords  | D G                   | Em7              | A7sus4 D              | G                |
        flute   | . a4 a4 a4 b4 - f#4 - | e4 - - - - - . . | . e4 e4 e4 f#4 - a4 - | b4 - - - - - . . |
        kalimba | .                     | . . . . b3 - - - | .                     | . . . . g4 - - - |
        harp    | 1 - 3 - - - - -       | 1 - 3 - 4 - 5 -  | 1 - 3 - - - - -       | 1 - 3 - 4 - 3 -  |
        strings | 1+2+3 1+2+3           | 1+2+3            | 1+2+3 1+2+3           | 1+2+3            |
        bass    | 0 - - - 0 - f#2 -     | 0 - - - - - g2 - | 0 - - - 0 - - -       | 0 - - - - - a2 - |

        A6
        chords  | D Em7                   | G                 | Em7 A                 | D                  |
        flute   | d5? - - - b4? - - -     | b4? - - - - - . . | b4? - - - a4? - g4? - | f#4? - - - - - . . |
        kalimba | . f#4 f#4 f#4 g4 - d4 - | b3 - - - - - . .  | . d4 d4 d4 e4 - c#4 - | d4 - - - - - . .   |
        harp    | 1 - 3 - - - - -         | 1 - 3 - 4 - 2 -   | 1 - 2 - 1 - 3 -       | 1 - 3 - 4 - - -    |
        strings | 1+2+3 1+2+3             | 1+2+3             | 1+2+3 1+2+3           | 1+2+3              |
        bass    | 0 - - - 0 - f#2 -       | 0 - - - - - f#2 - | 0 - - - 0 - - -       | 0 - - - - - a2 -   |

        E
        chords  | Gmaj7           | Dadd9           | Em7             | A7sus4          |
        harp    | 1 - 4 - 3 - - - | 1 - 3 - 5 - - - | 1 - 2 - 4 - 5 - | 1 - 2 - 4 - - - |
        strings | 1+3+4           | 1+3+4           | 1+2+3           | 1+2+3           |
        bass    | 0 - - - - - - - |
        """);
}
