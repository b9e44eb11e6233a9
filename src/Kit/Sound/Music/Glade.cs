using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>One of the two usual pieces of music for levels.</summary>
static class Glade
{
    public static readonly Score Score = new("MusicBG2", BeatsPerMinute: 96, BeatsPerBar: 4,
    [
        new("kalimba", Kalimba, 0.75, Pan: 0.1),
        new("flute", Flute, 0.3, Pan: -0.25),
        new("box", MusicBox, 0.6, Pan: 0.3),
        new("marimba", Marimba, 0.46, Pan: -0.4, LowestKey: "a3"),
        new("harp", Harp, 0.22, Pan: 0.4, LowestKey: "a3"),
        new("strings", Strings, 0.11, LowestKey: "a3"),
        new("bass", Bass, 0.42, LowestKey: "e2"),
        new("drum", Drum, 0.6, Pan: 0.1),
        new("brush", Leaf, 0.9, Pan: -0.2),
        new("shaker", Shaker, 2.1, Pan: 0.35),
    ],
    PlayOrder: "I A1 A2 A3 A4 R B1 B2 A5 A6 C1 C2 C3 C4 R D1 D2 A7 A8 B3 B4",
    Text: """
        I
        chords  | D                 | G/D                | D                  | A7sus4              |
        kalimba | .                 | .                  | .                  | . . . . . . a4 b4   |
        marimba | 1 . 3 2 . 3 1 .   | 1 . 3 2 . 3 4 .    |
        harp    | 1 - - 4 - - 3 -   | 1 - - 5 - - 4 -    |
        strings | 1+3+4             |
        bass    | 0 - - - - - - -   |
        shaker  | . . . . . . d8? . | . . d8? . . . d8? d8? |

        R like I
        kalimba | .                 |
        marimba | .                 |
        shaker  | .                 |

        A1
        chords  | D                    | D/F#                 | G                    | A7sus4            |
        kalimba | d5 - d5 e5 - d5 b4 - | a4 - - - - - f#4 a4  | b4 - b4 d5 - b4 a4 - | e5 - - - - - a4 b4 |
        marimba | 1 . 3 2 . 3 1 .      | 1 . 3 2 . 3 4 .      |
        bass    | 0 - - . . . 0 -      | 0 - - - - - - .      |
        shaker  | . . d8? . . . d8? d8? | . . d8? . . d8? d8? . |

        A2 like A1
        chords  | D                     | Bm7                  | Em7/G A7sus4         | D                 |
        kalimba | d5 - d5 e5 - f#5 a5 - | f#5 - - - e5 - d5 -  | e5 - g5 e5 - d5 b4 - | d5 - - - - - a4 b4 |

        A3 like A1
        flute   | .                    | . . d5 e5 f#5 - a5 - | .                    | . . e5 g5 a5 - . . |
        marimba | . 3 4 . 3 4 . 3      | . 3 4 . 3 2 . 1      |
        strings | 1+3+4                |
        bass    | 0 - - 0 - - 0 -      | 0 - - 0 - - - -      |
        drum    | d3 . . . . . d3? .   | d3 . . d3? . . . .   |
        brush   | . . a6 . . . a6 .    |
        shaker  | d8? . d8 . d8? . d8 d8? | d8? . d8 . d8? d8? d8 . |

        A4 like A3
        chords  | D                     | Bm7                  | Em7/G A7sus4         | D                 |
        kalimba | d5 - d5 e5 - f#5 a5 - | f#5 - - - e5 - d5 -  | e5 - g5 e5 - d5 b4 - | d5 - - - - - . .  |
        flute   | .                     | .                    | .                    | . . f#5 - a5 - - - |

        B1
        chords  | Bm7                  | G                    | D/F#                  | A7sus4           |
        flute   | f#5 - - e5 d5 - e5 - | b4 - - - - - d5 e5   | f#5 - - a5 f#5 - d5 - | e5 - - - - - . . |
        kalimba | .                    | . . . . b5 - g5 .    | .                     | . . . . a5 - e5 . |
        harp    | 1 3 5 4 - 3 4 -      | 1 3 4 5 - 4 3 -      |
        strings | 1+3+4                |
        bass    | 0 - - - - - 0 -      | 0 - - - 0 - - -      |
        shaker  | d8? . d8 d8? . d8? d8 . | . d8? d8 . d8? . d8 . |

        B2 like B1
        chords  | Bm7                  | G                    | Em7                   | A7sus4 A          |
        flute   | d5 - - e5 f#5 - a5 - | g5 - - - - - f#5 d5  | e5 - - f#5 g5 - e5 -  | d5 - - - c#5 - . . |
        kalimba | .                    | . . . . d6 - b5 .    | .                     | . . . . . . a4 b4 |

        A5 like A1
        kalimba | d5 e5 d5 e5 - d5 b4 - | a4 - - - . . f#4 a4 | b4 d5 b4 d5 - b4 a4 - | e5 - - - . . a4 b4 |
        marimba | 2 4 3 4 2 4 3 4      | 1 4 3 4 1 3 2 3      |
        harp    | . . 3+4+5 . . . 3+4+5 . |
        bass    | 0 - - 0 - . 0 -      | 0 - . 0 - - 0 0      |
        drum    | d3 . . d3? . . d3 .  | d3 . . . d3? . d3 .  |
        brush   | . . a6 . . a6? a6 .  | . . a6 . . . a6 a6?  |

        A6 like A5
        chords  | D                     | Bm7                    | Em7/G A7sus4         | D                |
        kalimba | d5 e5 d5 e5 - f#5 a5 - | b5 - a5 f#5 e5 - d5 - | e5 - g5 e5 - d5 b4 - | d5 - - - - - . . |
        flute   | .                     | .                      | .                    | . . . . a4 - d5 - |

        C1
        chords  | G                    | D/F#                 | Em7                  | G/B               |
        box     | d5 - g5 - b5 - - a5  | a5 - - - f#5 - - -   | e5 - g5 - b5 - - d6  | d6 - - - b5 - - - |
        harp    | 1 . 3 . 4 . 3 .      | 1 . 3 . 5 . 4 .      |
        strings | 1+3+4                |
        bass    | 0 - - - - - - -      |

        C2 like C1
        chords  | C                    | G/B                  | Em7                  | D                 |
        box     | g5 - e5 - g5 - - a5  | b5 - - - d5 - - -    | e5 - g5 - a5 - b5 -  | a5 - - - - - - -  |

        C3 like C1
        flute   | d5 - g5 - b5 - - a5  | a5 - - - f#5 - - -   | e5 - g5 - b5 - - d6  | d6 - - - b5 - - - |
        box     | .                    | . . . . . . d6 a5    | .                    | . . . . . . g6 d6 |
        harp    | 1 3 4 3 5 4 3 4      | 1 3 4 3 5 3 4 3      |
        marimba | . . 3 . . 3 . .      |
        brush   | . . . . a6 . . .     |

        C4 like C3
        strings | 1+3+4                | 1+3+4                | 1+3+4 1+3+4          | 1+3+4             |
        chords  | C                    | G/B                  | Em7 D                | G                 |
        bass    | 0 - - - - - - -      | 0 - - - - - - -      | 0 - - - 0 - - -      | 0 - - - - - - -   |
        flute   | g5 - e5 - g5 - - a5  | b5 - - - d6 - - -    | b5 - - g5 a5 - f#5 - | g5 - - - - - - -  |
        box     | .                    | . . . . . . g5 b5    | .                    | . . b5 - d6 - g6 - |

        D1
        chords  | Em7                  | Em7                  | Bm7                  | Bm7               |
        kalimba | e5 - e5 g5 - e5 d5 - | b4 - - - - - . .     | b4 - b4 d5 - b4 a4 - | f#4 - - - - - . . |
        box     | .                    | . . . . e6 - d6 -    | .                    | . . . . b5 - a5 - |
        harp    | 1 - 4 - 5 - - -      |
        bass    | 0 - - - - - - -      |
        brush   | . . a6? . . . a6? a6? |

        D2 like D1
        chords  | G                    | D/F#                 | A7sus4               | A7sus4 A          |
        kalimba | b4 - b4 d5 - e5 g5 - | f#5 - - - a5 - - -   | b5 - a5 g5 - e5 d5 - | e5 - - - - - a4 b4 |
        box     | .                    | . . . . . . d6 -     | .                    | .                 |
        strings | 1+3+4                |
        drum    | .                    | . . . . . . d3? .    | d3? . . . d3? . . .  | d3? . d3? . d3 . d3 . |

        A7 like A3
        flute   | f#4? - - - - - - -   | a4? - - - f#4? - - - | g4? - - - - - - -    | a4? - - - g4? - - - |
        box     | d6? - d6? e6? - d6? b5? - | .               | .                    | . . . . a5? - d6? - |
        marimba | 4 . 3 4 . 3 2 .      | 4 . 3 4 . 2 3 .      |
        harp    | . . . 3+4 . . . 4+5  |
        drum    | d3 . . d3? . . d3 .  | d3 . . d3? . d3? . . |
        shaker  | d8? d8? d8 d8? d8? d8? d8 d8? |

        A8 like A7
        chords  | D                      | Bm7                  | Em7/G A7sus4         | D                 |
        kalimba | d5 - d5 e5 - f#5 a5 -  | b5 - a5 f#5 e5 - d5 - | e5 - g5 e5 - d5 b4 - | d5 - - - - - . .  |
        flute   | f#4? - - - a4? - - -   | d5? - - - b4? - - -  | g4? - - - - - - -    | f#4? - - - a4? - - - |
        box     | .                      | .                    | .                    | . . d6 - f#6 - a6 - |

        B3 like B1
        kalimba | . d5 . b4 . d5 . a4  | . d5 . b4 . g5 . d5  | . d5 . a4 . f#5 . d5 | . d5 . a4 . e5 . d5 |
        harp    | 1+3 - - - 3+4 - - -  |
        marimba | 1 . . 3 . . 4 .      |
        brush   | . . a6 . . . a6 .    |

        B4 like B3
        chords  | Bm7                  | G                    | Em7 A7sus4           | D                 |
        flute   | d5 - - e5 f#5 - a5 - | b5 - - - - - a5 f#5  | g5 - - e5 d5 - b4 -  | d5 - - - - - - -  |
        kalimba | . d5 . b4 . d5 . a4  | . d5 . b4 . g5 . d5  | . d5 . b4 . e5 . d5  | . d5 . a4 . f#5 . d5 |
        """)
    { Swing = 0.06 };
}
