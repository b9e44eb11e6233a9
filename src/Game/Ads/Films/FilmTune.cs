using Trillium.Kit;
using static Trillium.Kit.Instruments;

namespace Trillium.Ads;

/// <summary>The music of all films. It is about as long as a film with the "Thank You!" at its end.</summary>
static class FilmTune
{
    public const string Name = "film";

    public static readonly SoundEffect Sound = new(Name, 208,
        new(Harp, "d4 a4 d5 f#5 a4 d5 . a4 b3 f#4 b4 d5 f#4 b4 . f#4 e4 a4 b4 e5 a4 e5 . a4 d4+a4 d5 f#5 a5 d6", 0.6),
        new(MusicBox, ". . a5 . f#5 . e5 d5 . . d5 e5 f#5 . . . . . b5 . a5 . e5 f#5 . a5 d6 . d6+f#6", 0.5),
        new(Strings, "d4+f#4 - - - - - - - b3+d4 - - - - - - - a3+e4 - - - - - - - d4+f#4+a4 - - - -", 0.16))
    { Loudness = EffectLoudness.Event, ReverbLevel = 0.3f };
}
