using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>The music of levels with a 3D table. The melody is low and has pauses, to leave room for the sounds of the objects.</summary>
static class Workshop
{
    public static readonly Score Score = new("Workshop", BeatsPerMinute: 104, BeatsPerBar: 4,
    [
        new("marimba", Marimba, 0.8, Pan: -0.1, LowestKey: "d4"),
        new("harp", Harp, 0.36, Pan: 0.3, LowestKey: "a3"),
        new("kalimba", Kalimba, 0.5, Pan: -0.35, LowestKey: "a3"),
        new("strings", Strings, 0.1, LowestKey: "g3"),
        new("bass", Bass, 0.46, LowestKey: "e2"),
        new("clock", Knock, 0.3, Pan: 0.45),
        new("drum", Drum, 0.5, Pan: 0.1),
        new("brush", Leaf, 0.8, Pan: -0.3),
        new("sand", Shaker, 2.4, Pan: 0.2),
    ],
    PlayOrder: "I A1 A2 A3 A4 B1 B2 R A5 A6 C1 C2 C3 H1 H2 A7 A8 B3 B4 E",
    Text: """
        I
        chords  | G                 | G                | G                | D                   |
        harp    | .                 | . . . . . . 3 4  | .                | . . . . 4 3 . .     |
        bass    | .                 | g2 . . . . . . . | g2 . . . . . . . | d3 . . . a2 . f#2 . |
        clock   | d4 . . . a3 . . . |

        A1
        chords  | G                    | Em7                | G/B                  | D                   |
        marimba | d4 d4 . a4 . b4 g4 . | . a4 . b4 - . . .  | d4 d4 . a4 . b4 d5 . | . b4 . a4 - . . .   |
        harp    | .                    | . . . . . . 4 3    | .                    | . . . . . . 3 4     |
        bass    | g2 - . . g2 . f#2 .  | e2 - . . g2 . a2 . | b2 - . . b2 . c#3 .  | d3 - . . a2 . f#2 . |
        clock   | .                    | . . . . d4? . . .  | .                    | . . . . a3? . . .   |

        A2 like A1
        chords  | G                    | Em7                 | Em7                  | D G               |
        marimba | d4 d4 . a4 . b4 g4 . | . a4 . b4 - . . .   | e4 e4 . b4 . d5 b4 . | . a4 . g4 - . . . |
        bass    | g2 - . . g2 . f#2 .  | e2 - . . g2 . f#2 . | e2 - . . g2 . e2 .   | d3 - . . g2 . . . |

        A3 like A1
        harp    | . . 2+3 . . . 2+3 . | . . 2+3 . . . 4 3   | . . 2+3 . . . 3+4 . | . . 2+3 . . . 3 4   |
        kalimba | .                   | . . . . . d4 e4 g4  | .                   | . . . . . f#4 d4 a3 |
        drum    | d3 . . . . . d3? .  | d3 . . . . . . .    |
        brush   | . . a6? . . . a6? . | . . a6? . . . . .   |
        sand    | . . d8? . . . d8 .  | . . . . . . d8? d8? |

        A4 like A3
        chords  | G                    | Em7                 | Em7                  | D G                |
        marimba | d4 d4 . a4 . b4 g4 . | . a4 . b4 - . . .   | e4 e4 . b4 . d5 b4 . | . a4 . g4 - . . .  |
        kalimba | .                    | . . . . . d4 e4 g4  | .                    | . . . . . b3 d4 g4 |
        bass    | g2 - . . g2 . f#2 .  | e2 - . . g2 . f#2 . | e2 - . . g2 . e2 .   | d3 - . . g2 . a2 . |

        B1
        chords  | Bm7                   | Em7                | A7sus4              | D                  |
        marimba | .                     | . . . . b4 b4 . e4 | .                   | . . . . a4 a4 . d4 |
        harp    | f#4 - a4 - b4 - - f#4 | g4 - - - - - . .   | e4 - g4 - a4 - - e4 | f#4 - - - - - . .  |
        strings | 1+2+4                 |
        bass    | b2 - - - - - f#2 .    | e2 - - - - - g2 .  | a2 - - - - - e2 .   | d3 - - - - - a2 .  |

        B2 like B1
        chords  | G                    | C                  | Em7                 | D                   |
        marimba | .                    | . . . . g4 g4 . c4 | .                   | .                   |
        harp    | d4 - f#4 - g4 - - d4 | e4 - - - - - . .   | g4 - a4 - b4 - g4 - | f#4 - - - a4 - . .  |
        strings | 1+2+3                | 1+2+3              | 1+2+4               | 1+2+3               |
        bass    | g2 - - - - - d3 .    | c3 - - - - - g2 .  | e2 - - - g2 - - .   | d3 - - - a2 - f#2 . |

        R like I
        chords  | G                | G | Em7              | D                   |
        bass    | g2 . . . . . . . | . | e2 . . . . . . . | d3 . . . a2 . f#2 . |

        A5 like A1
        marimba | d4 d4 . . . . . .  | . a4 . b4 - . . .   | d4 d4 . . . . . .  | . b4 . a4 - . . .  |
        harp    | . . . . 1+3 . . .  | .                   | . . . . 1+3 . . .  | .                  |
        kalimba | . . . a4 . b4 g4 . | . . . . . . g4 e4   | . . . a4 . b4 d5 . | . . . . . f#4 d4 . |
        drum    | d3? . . . . . . .  |
        sand    | . . . . . . d8 .   | . . . . . . d8? d8? |

        A6 like A5
        chords  | G                   | Em7                 | Em7                | D G               |
        marimba | d4 d4 . . . . . .   | . a4 . b4 - . . .   | e4 e4 . . . . . .  | . a4 . g4 - . . . |
        kalimba | . . . a4 . b4 g4 .  | . . . . . . g4 e4   | . . . b4 . d5 b4 . | . . . . . . b3 d4 |
        bass    | g2 - . . g2 . f#2 . | e2 - . . g2 . f#2 . | e2 - . . g2 . e2 . | d3 - . . g2 . . . |

        C1
        chords  | D                      | G                  | D                      | G                  |
        harp    | .                      | .                  | a4 - f#4 - d4 e4 f#4 - | b3 - d4 - g4 - - - |
        kalimba | a4 - f#4 - d4 e4 f#4 - | b3 - d4 - g4 - - - | f#4 . a4 . . . d5 .    | . d5 . b4 - . . .  |
        bass    | d3 - - . . . . .       | g2 - - . . . . .   | d3 - - . a2 - . .      | g2 - - . g2 - . .  |

        C2 like C1
        chords  | D                   | G                  | D                   | Em7/G              |
        harp    | f#4 . a4 . . . d5 . | . d5 . b4 - . . .  | d5 - - - a4 - f#4 - | g4 - - - - - b4 a4 |
        kalimba | d5 - - - a4 - f#4 - | g4 - - - - - b4 a4 | f#4 - - - - - d4 -  | e4 - - - - - . .   |
        strings | 1+2+3               |
        bass    | d3 - - . f#2 - - .  | g2 - - . g2 - - .  | d3 - - . f#2 - - .  | g2 - - - - - . .   |
        sand    | . . . . d8? . d8 .  | . . . . . . d8? .  |

        C3
        chords  | Bm7                | Em7              | Bm7                 | Em7                 |
        marimba | .                  | .                | . . . . d4? d4? . . | . . . . e4? e4? . . |
        harp    | f#4 - - - - - d4 - | e4 - - - - - . . | .                   | .                   |
        strings | 1+2+4              |
        bass    | b2 - - - - - . .   | e2 - - - - - . . | b2 - - - - - . .    | e2 - - - - - . .    |

        H1
        chords  | A7sus4/D           | A7sus4/D          | Bm7/D               | Bm7/D             |
        marimba | a3 a3 . e4 - . . . | .                 | b3 b3 . f#4 - . . . | .                 |
        bass    | d3 . . . . . . .   |
        clock   | .                  | d4 . . . a3 . . . | .                   | d4 . . . a3 . . . |

        H2 like H1
        chords  | C/D                | C/D | A7sus4/D Bm7/D         | C/D                  |
        marimba | c4 c4 . g4 - . . . | .   | a3 a3 . e4 b3 b3 . f#4 | c4 c4 . g4 - - . .   |
        drum    | .                  | .   | d3? . . . d3? . . .    | d3? . . . d3? . d3 . |

        A7 like A3
        kalimba | . . . e4 . g4 e4 . | . . . . . d4 e4 g4 | . . . e4 . g4 b4 . | . . . . . f#4 d4 a3 |
        strings | 1+2+3              | 1+2+4              | 1+2+3              | 1+2+3               |

        A8 like A4
        kalimba | . . . e4 . g4 e4 . | . . . . . d4 e4 g4 | . . . g4 . b4 g4 . | . . . . . b3 d4 g4 |
        strings | 1+2+3              | 1+2+4              | 1+2+4              | 1+2+3 1+2+3        |

        B3 like B1
        kalimba | d4 . . f#4 . . d4 . | . . . . . . e4 g4 | d4 . . e4 . . d4 . | . . . . . . d4 f#4 |
        drum    | d3? . . . . . . .   |
        sand    | . . d8? . . . d8 .  | . . . . d8? . . . |

        B4 like B2
        kalimba | b3 . . d4 . . b3 . | . . . . . . c4 e4 | e4 . . g4 . . e4 . | . . . . d4 - . . |
        drum    | d3? . . . . . . .  |
        sand    | . . d8? . . . d8 . | . . . . d8? . . . |

        E like A1
        chords  | G                    | Em7                  | D G               | G                 |
        marimba | d4 d4 . a4 . b4 g4 . | e4 e4 . b4 . d5 b4 . | . a4 . g4 - . . . | .                 |
        harp    | .                    | .                    | . . . . . . 3 4   | .                 |
        bass    | g2 - . . g2 . f#2 .  | e2 - . . g2 . e2 .   | d3 - . . g2 . . . | .                 |
        clock   | .                    | .                    | .                 | d4 . . . a3 . . . |
        """)
    { Swing = 0.05 };
}
