using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>One of the two usual pieces of music for levels: a waltz.</summary>
static class Pond
{
    public static readonly Score Score = new("MusicBG3", BeatsPerMinute: 98, BeatsPerBar: 3,
    [
        new("kalimba", Kalimba, 0.7, Pan: 0.15),
        new("flute", Flute, 0.3, Pan: -0.2),
        new("glass", Glass, 0.4, Pan: 0.45),
        new("marimba", Marimba, 0.36, Pan: -0.4, LowestKey: "a3"),
        new("harp", Harp, 0.24, Pan: 0.3, LowestKey: "a3"),
        new("strings", Strings, 0.12, LowestKey: "a3"),
        new("bass", Bass, 0.42, LowestKey: "e2"),
        new("drum", Drum, 0.6),
        new("brush", Leaf, 0.85, Pan: -0.25),
        new("triangle", Triangle, 0.2, Pan: 0.5),
    ],
    PlayOrder: "I A1 A2 A3 A4 B1 B2 A5 A6 C1 C2 C3 C4 R E1 E2 A7 A8 B3 B4 A3 A4 F1 F2 F3 F4",
    Text: """
        I
        chords   | G               | Gsus2           | G                | Dsus4            |
        harp     | 1 3 4 5 4 3     | 1 3 4 5 - 3     |
        kalimba  | .               | .               | .                | . . . . d5 e5    |
        bass     | 0 - - - - -     |

        R like I
        kalimba  | .               |

        A1
        chords   | G               | Em7             | G/B              | D                |
        kalimba  | g5 - - a5 b5 -  | a5 - - g5 e5 -  | d5 - - e5 g5 -   | a5 - - - d5 e5   |
        harp     | . . 2+3 . 3+4 . | . . 3+4 . 2+3 . |
        bass     | 0 - - - - .     |

        A2 like A1
        chords   | G               | Bm7             | Em7 D            | G                |
        kalimba  | g5 - - a5 b5 -  | d6 - - b5 a5 -  | g5 - - a5 f#5 -  | g5 - - - d5 e5   |
        bass     | 0 - - - - .     | 0 - - - - .     | 0 - - 0 - .      | 0 - - - - .      |

        A3 like A1
        flute    | .               | . . . . b5 -    | .                | . . f#5 - a5 -   |
        marimba  | 1 . 3 . 4 .     | 1 . 4 . 3 .     |
        harp     | .               |
        strings  | 1+3+4           |
        bass     | 0 - - . 0 -     | 0 - - - - .     |
        brush    | . . a6 . a6? .  |

        A4 like A3
        chords   | G               | Bm7             | Em7 D            | G                |
        kalimba  | g5 - - a5 b5 -  | d6 - - b5 a5 -  | g5 - - a5 f#5 -  | g5 - - - - -     |
        flute    | .               | . . . . f#5 -   | .                | . . b5 - d6 -    |
        strings  | 1+3+4           | 1+3+4           | 1+3+4 1+3+4      | 1+3+4            |

        B1
        chords   | Em7             | Bm7/A           | Em7/G            | D/F#             |
        flute    | b4 - e5 - g5 -  | f#5 - - - d5 -  | b4 - e5 - g5 -   | a5 - - - - -     |
        harp     | 1 3 5 4 3 4     | 1 3 4 5 4 3     |
        strings  | 1+3+4           |
        bass     | 0 - - - - -     |
        glass    | .               | .               | .                | . . . . d6 -     |
        triangle | .               | . . . . d6 .    |

        B2 like B1
        chords   | Em7             | Bm7/A           | G/B              | D                |
        flute    | b5 - a5 - g5 -  | f#5 - - - b4 -  | d5 - e5 - g5 -   | a5 - - - - -     |
        kalimba  | .               | .               | .                | . . . . d5 e5    |
        glass    | .               | . . . . b5 -    | .                | .                |

        A5 like A1
        kalimba  | g5 - d5 a5 b5 - | a5 - e5 g5 e5 - | d5 - b4 e5 g5 -  | a5 - - f#5 d5 e5 |
        marimba  | . 3 . 4 . 3     | . 4 . 3 . 2     |
        harp     | 1 - - 3 - -     |
        bass     | 0 - - 0 - -     | 0 - - - 0 -     |
        drum     | d3 . . . d3? .  | d3 . . d3? . .  |
        brush    | . . a6 . a6 .   |

        A6 like A5
        chords   | G               | Bm7             | Em7 D            | G                |
        kalimba  | g5 - d5 a5 b5 - | d6 - b5 a5 f#5 - | g5 - e5 a5 f#5 - | g5 - - - - -    |
        glass    | .               | .               | .                | . . d6 - g6 -    |

        C1
        chords   | D               | G/D             | D                | A7sus4           |
        flute    | d5 - e5 - f#5 - | b5 - - a5 g5 -  | f#5 - - e5 d5 -  | e5 - - - - -     |
        harp     | 1 . 4 3 . 4     | 1 . 3 4 . 3     |
        bass     | 0 - - - - -     |
        triangle | d6 . . . . .    | .               |

        C2 like C1
        chords   | D/F#            | G               | Em7 A7sus4       | D                |
        bass     | 0 - - - - -     | 0 - - - - -     | 0 - - 0 - -      | 0 - - - - -      |
        flute    | a5 - - f#5 d5 - | b5 - - a5 g5 -  | e5 - - g5 e5 -   | d5 - - - - -     |

        C3 like C1
        kalimba  | d5 - e5 - f#5 - | b5 - - a5 g5 -  | f#5 - - e5 d5 -  | e5 - - - - -     |
        flute    | f#4 - - - a4 -  | d5 - - - b4 -   | a4 - - - f#4 -   | g4 - - - a4 -    |
        harp     | 1+3 - 4 - 3 -   | 1 - 3+4 - 3 -   |
        strings  | 1+3+4           |
        brush    | . . a6? . a6? . |

        C4 like C3
        chords   | D/F#            | G               | Em7 A            | D                |
        bass     | 0 - - - - -     | 0 - - - - -     | 0 - - 0 - -      | 0 - - - - -      |
        kalimba  | a5 - - f#5 d5 - | b5 - - a5 g5 -  | e5 - - c#5 e5 -  | d5 - - - - -     |
        flute    | f#4 - - - a4 -  | d5 - - - b4 -   | g4 - - a4 - -    | f#4 - - - - -    |
        strings  | 1+3+4           | 1+3+4           | 1+3+4 1+2+3      | 1+3+4            |

        E1
        chords   | Bm              | D/A             | G                | D/F#             |
        glass    | f#5 - - - b5 -  | a5 - - - - -    | g5 - - - b5 -    | a5 - - - f#5 -   |
        harp     | 1 - 3 - 4 -     | 5 - 4 - 3 -     |
        strings  | 1+3+4           |
        bass     | 0 - - - - -     |

        E2 like E1
        chords   | Em7             | C               | D                | D                |
        glass    | g5 - - - b5 -   | e5 - - - g5 -   | f#5 - - - a5 -   | .                |
        kalimba  | .               | .               | .                | . . . . d5 e5    |

        B3 like B1
        kalimba  | . g4 . b4 . d5  | . f#4 . a4 . d5 | . g4 . b4 . e5   | . f#4 . a4 . d5  |
        harp     | 1 - - 3+4 - -   |
        marimba  | 1 . . . 4 3     | 1 . . 3 . .     |
        brush    | . . . . a6? .   |

        B4 like B3
        chords   | Em7             | Bm7/A           | G/B              | D                |
        flute    | b5 - a5 - g5 -  | f#5 - - - b4 -  | d5 - e5 - g5 -   | a5 - - - - -     |
        kalimba  | . g4 . b4 . e5  | . f#4 . a4 . d5 | . g4 . b4 . d5   | . f#4 . a4 d5 e5 |

        A7 like A3
        flute    | b4 - - - d5 -   | e5 - - - b4 -   | b4 - - - d5 -    | f#5 - - - - -    |
        marimba  | 1 . 3 4 . 3     | 1 . 4 3 . 4     |
        harp     | . . 3+4 . . .   | . . . . 3+4 .   |
        drum     | d3 . . . . .    | d3 . . . d3? .  |

        A8 like A7
        chords   | G               | Bm7             | Em7 D            | G                |
        kalimba  | g5 - - a5 b5 -  | d6 - - b5 a5 -  | g5 - - a5 f#5 -  | g5 - - - - -     |
        flute    | d5 - - - g5 -   | f#5 - - - d5 -  | b4 - - a4 - -    | b4 - - - - -     |
        strings  | 1+3+4           | 1+3+4           | 1+3+4 1+3+4      | 1+3+4            |

        F1
        chords   | G               | D/F#            | Em7              | Bm7              |
        kalimba  | b5 a5 g5 - d5 - | a5 g5 f#5 - d5 - | g5 f#5 e5 - b4 - | d5 - - - - -    |
        marimba  | 1 . 3 . 3 .     | 1 . 4 . 4 .     |
        bass     | 0 - - . . .     |
        brush    | . . a6 . . .    | . . a6? . a6 .  |

        F2 like F1
        chords   | G               | D/F#            | Em7 D            | G                |
        kalimba  | b5 a5 g5 - d5 - | a5 g5 f#5 - a5 - | b5 g5 e5 a5 f#5 - | g5 - - - - -   |

        F3 like F1
        flute    | d5 - - - b4 -   | d5 - - - a4 -   | b4 - - - g4 -    | f#4 - - - a4 -   |
        glass    | . . . . g6 -    | . . . . f#6 -   | . . . . e6 -     | . . . . d6 -     |
        harp     | . 3 . 4 . 3     | . 4 . 5 . 4     |
        drum     | d3 . . . . .    |

        F4 like F3
        chords   | G               | D/F#            | Em7 D            | G                |
        kalimba  | b5 a5 g5 - d5 - | a5 g5 f#5 - a5 - | b5 g5 e5 a5 f#5 - | g5 - - - - -   |
        flute    | d5 - - - b4 -   | d5 - - - a4 -   | b4 - - a4 - -    | b4 - - - - -     |
        glass    | .               | .               | .                | . . d6 - g6 -    |
        """);
}
