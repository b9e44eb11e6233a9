using static Trillium.Kit.EffectLoudness;
using static Trillium.Kit.Instruments;

namespace Trillium.Kit;

/// <summary>Sound effects: names, length of a note in milliseconds, and notes of each instrument. Effects that do not make the music quieter use only
/// the notes d, e, a and b, which fit the music.</summary>
static class SoundEffects
{
    /// <summary>Effects that can be heard soon after the start of the game.</summary>
    public static readonly SoundEffect[] Common =
    [
        // Buttons, refusals and small successes
        new("Button2, button, buttonSound, ButtonEnabled", 30, new(Knock, "d5", 0.7), new(Drop, "a5 d6?", 0.5), new(Leaf, "d7", 0.35)) { Takes = 3 },
        new("ui_decline, ButtonDisabled", 85, new(Marimba, "e4 d4"), new(Knock, "d4 d4", 0.4)) { Takes = 2 },
        new("Decide, Correct", 60, new(Kalimba, "d5 a5 d6"), new(Glass, ". . a6", 0.25)) { Loudness = Bonus },

        // The board. Sounds with several pitches rise with each repetition, for example with each match in a chain
        new("tileClick", 40, new(Porcelain, "a5"), new(Knock, "d5", 0.5), new(Kalimba, "d5", 0.2), new(Leaf, "d7", 0.1))
        {
            Takes = 4, PitchCount = 3, ReverbLevel = 0.06f,
        },
        new("tileClickBlocked", 70, new(Knock, "d4 d4?"), new(Marimba, "d4", 0.4)) { Takes = 3 },
        new("tileLand", 30, new(Porcelain, "d5", 0.5), new(Knock, "a3", 0.8), new(Leaf, "a5", 0.2))
        {
            Takes = 4, Loudness = Detail, ReverbLevel = 0.06f,
        },
        new("mergeSound", 60, new(Marimba, "d4 a4 d5"), new(Kalimba, "d5 a5 d6", 0.4), new(Glass, ". . d6", 0.3))
        {
            PitchCount = 6, Loudness = Event, UsualVolume = 0.5,
        },
        new("starLand", 40, new(Glass, "d6", 0.7), new(MusicBox, "d6", 0.4)) { PitchCount = 5, Loudness = Detail - 1.2, ReverbLevel = 0.08f },
        new("crateCrackSound", 30, new(Knock, "a3! d4 e4? . b3?"), new(Leaf, "a6! . e6 b6 . a6?", 0.5), new(Marimba, "d3", 0.6))
        {
            Takes = 2, Loudness = Bonus, UsualVolume = 0.5,
        },
        new("iceCrackSound", 28, new(Glass, "a6! d7 . e7 b6? . d7?", 0.8), new(Leaf, "d8! . b7 . a7?", 0.3), new(Knock, "d5", 0.5))
        {
            Takes = 2, Loudness = Bonus, UsualVolume = 0.5,
        },
        new("rubberSound", 110, new(Harp, "d4>a4 a4>d4"), new(Drop, "d4>d5", 0.4)) { Loudness = Bonus, UsualVolume = 0.5 },
        // Hidden guests, such as ladybirds: a leaf flies off, a guest is found, or a guest escapes
        new("leafLoose", 55, new(Leaf, "d7? a6?"), new(Wind, "d6>a5 -", 0.2)) { Takes = 4, Loudness = Detail },
        new("guestFound", 50, new(Kalimba, "d5 a5 . d6 e6"), new(Leaf, "a6! d7 . a7? d8? a7? d8? a7? d8?", 0.4)) { Takes = 2, Loudness = Bonus },
        new("guestGone", 60, new(Drop, "a5>e5 . e5>a4", 0.6), new(Leaf, "a7? d8? a7? d8? a7?", 0.5)) { Loudness = Detail },
        // Begins with rests, so that the sound of the last match is heard first
        new("levelComplete", 80, new(Kalimba, ". . . d5 e5 f#5 a5 - - b5 - a5 - d6"),
            new(Harp, ". . . d4 - - d4+a4+d5+f#5 - - g4+b4 - e4+a4 - d4+a4+d5", 0.6),
            new(Glass, ". . . . . . d6 - - - - - - f#6+a6+d7", 0.3)) { Loudness = Triumph, DucksMusic = true, ReverbLevel = 0.2f },
        new("levelFailed", 190, new(Marimba, "a4 f#4 e4 d4"), new(Harp, "d4 - b3 -", 0.5))
        {
            Loudness = Event, DucksMusic = true, ReverbLevel = 0.2f,
        },

        // Boosters, and the clock of levels with a time limit
        new("Bright Pop 1", 45, new(Drop, "d5>a5 a5>d6"), new(Glass, ". d6 a6", 0.35)) { Loudness = Bonus, UsualVolume = 0.7 },
        new("shuffle", 38, new(Kalimba, "d5 a5 e5 b5 a5 d6 b5 e6 d6 a6 b6 a6", 0.6), new(Leaf, "a6 d7? b6 e7? a6! d7 b6 a7? a6 e7 d7? b6", 0.7))
        {
            Loudness = Bonus, UsualVolume = 0.7,
        },
        new("magnet", 70, new(Harp, "d4 a4 e4 b4 a4 d5 b4 e5", 0.5), new(Glass, "a5? b5? a5 b5 a5 b5 d6", 0.4), new(Wind, "d4>d6 - - - - - -", 0.3))
        {
            Loudness = Bonus, UsualVolume = 0.7,
        },
        new("Collecting Points 1", 50, new(MusicBox, "d5 e5 a5 b5 d6 e6 a6"), new(Drop, ". . . . . . a5>d6", 0.4))
        {
            Loudness = Bonus, UsualVolume = 0.8,
        },
        new("Clock", 60, new(Knock, "a5"), new(Marimba, "a5", 0.4)),
        new("blaster", 60, new(Wind, "d4>a6 - - - -", 0.6), new(Drop, "d3>d5 - - . d5>d6", 0.7), new(Glass, ". . . . d6+a6 d7", 0.5))
        {
            Loudness = Bonus,
        },

        // Coins, rewards and progress
        new("SpendCoin", 60, new(MusicBox, "b6 a6 e6 d6"), new(Porcelain, "d7 d7? d7? d7?", 0.3)) { UsualVolume = 0.45 },
        new("Pick Coin 3, GamePlayIconHit", 45, new(MusicBox, "a6 d7"), new(Porcelain, "d7", 0.4)) { Takes = 3 },
        new("Button Click", 40, new(Porcelain, "a6"), new(MusicBox, "d7", 0.5)) { Takes = 3 },
        new("Coin Fountain", 45, new(MusicBox, "a6 d6 e6 b6 a6 d7 e6 a6 b6 d7 b6 e7 d7 . a6? . d7?"),
            new(Porcelain, "d7 . a6 . d7 . a6 . d7 . a6", 0.3)) { Loudness = Bonus },
        new("FloatingReward_GetItem, ObjectCollectedInHomeAppear", 50, new(Drop, "a4>d5"), new(Kalimba, "d5 a5", 0.8), new(Glass, ". . d6", 0.25)),
        new("ClaimAllReward_GetItem, Play_CollectObject, HomeProgressAnimationHitIcon, ObjectCollectedInHomeDisappear", 55,
            new(Kalimba, "a5 d6 e6"), new(Glass, ". . a6+d7", 0.35)),
        new("HomeProgressAnimationBar", 70, new(Marimba, "d4 e4 a4 b4 d5 e5 a5 b5 d6"), new(Wind, "d5>d6 - - - - - - - -", 0.15)),
        new("Sparkle Pop", 45, new(Drop, "a4>d6"), new(Glass, ". a6 d7 a7", 0.4)),
        // Rewards appear: two soft chords, then a bright one
        new("activate_bonus", 90, new(Glass, "a5+d6 . a5+d6 - f#6+a6", 0.7), new(Harp, "d4+a4 . d4+a4 - d4+a4+d5+f#5", 0.7),
            new(Wind, "d5>d7 - - - - -", 0.12)) { Loudness = Event, UsualVolume = 0.5, DucksMusic = true },
        // A chest or gift opens: its lid, then falling glitter
        new("Sparkly Fairy Magic 2", 60, new(Drop, "a4>a5"), new(Glass, ". d7 b6 a6 f#6 d7 b6 a6 f#6 e6 d6 b5 a5 - d6+f#6"),
            new(Harp, ". . . . . . . . . . . . d4 a4 d5+f#5+a5", 0.6))
        {
            Loudness = Event, UsualVolume = 0.2, DucksMusic = true, ReverbLevel = 0.25f,
        },
        // Played when the player's stars are multiplied, so most notes come in pairs
        new("Sound -009", 70, new(MusicBox, "a5 a5 d6 d6 f#6 f#6 a6"), new(Glass, ". . . . . . a6+d7", 0.3)) { Loudness = Event, DucksMusic = true },

        // Popups, screens and audio ads
        new("popUp", 60, new(Wind, "d5>a5 -", 0.4), new(Leaf, "a5? d6 a6?", 0.4)) { Takes = 3, Loudness = Detail },
        new("PopupAppear, Sound1_Appear, StartNotificationPopup", 45, new(Drop, "d4>a4"), new(Harp, "d5 a5 d6", 0.8)),
        new("Game Bonus_2_Points, open_popup, StartMainPopup", 60, new(Harp, "d4+a4 . e5 d5 . a5"), new(Kalimba, ". . e5 d5 . a5", 0.5),
            new(Glass, ". . . . . d6", 0.3)) { Loudness = Bonus, UsualVolume = 0.55 },
        new("open_shop, StartOfferPopup", 60, new(Kalimba, "a4 d5 e5 a5"), new(MusicBox, ". . . d6+a6", 0.4)),
        new("Sound -008", 70, new(Harp, "d4+d5 a5 b5 d6 e6 a6"), new(Glass, ". . . a6 d7", 0.4)) { Loudness = Bonus, UsualVolume = 0.6 },
        new("Transition", 100, new(Wind, "d5>d7 - - - d7>d5 - - - -", 0.7), new(Leaf, "d7? a6? e7 b6 d7 a7? a6 d7? b6? a6?", 0.25),
            new(Glass, ". . . d6? b6? a6? d7?", 0.25)) { ReverbLevel = 0.2f },
        // Repeats the end of "levelComplete", with a note for each of the three stars
        new("LevelComplete", 140, new(Kalimba, ". . b5 a5 d6"), new(Harp, ". . g4+b4+d5 a4+e5 d4+a4+d5+f#5", 0.7),
            new(Strings, ". . . . d4+a4+f#4 - - - - -", 0.25), new(Glass, ". . . . d6 - f#6 a6+d7", 0.3))
        {
            Loudness = Event, UsualVolume = 0.3, DucksMusic = true, ReverbLevel = 0.25f,
        },
        new("Fail", 170, new(Kalimba, "f#5 e5 d5 b4 - a4"), new(Strings, "d4+f#4+b4 - - - a3+e4 - - -", 0.25))
        {
            Loudness = Event, UsualVolume = 0.7, DucksMusic = true, ReverbLevel = 0.25f,
        },
        new("GameOver", 170, new(Kalimba, "e5 d5 - b4"), new(Harp, "e4+b4 - - -", 0.5)) { Loudness = Bonus, ReverbLevel = 0.2f },
        new("Update Cut", 50, new(Wind, "d4>d6 - - - - -", 0.3), new(Marimba, "d4 a4 d5 a5 d6"), new(Glass, ". . . . d6+a6", 0.4))
        {
            Loudness = Bonus,
        },
        new("sound_active_pass", 90, new(Harp, "d4+a4 . e4+b4 . f#4+d5 - a4+f#5 - d5+a5"),
            new(Kalimba, "d5+f#5 . e5+g5 . f#5+a5 - a5+d6 - d6+f#6", 0.6)) { Loudness = Event, DucksMusic = true, ReverbLevel = 0.25f },
        // A horn call: its first half when a race is shown, the whole call when the race has ended
        new("TournamentOpen", 90, new(Flute, "d5 . d5 d5 a5 - - - -", 0.8), new(Harp, "d4+a4 . . . a3+e4+a4 - - -", 0.7),
            new(Drum, "d3? d3? d3 . d3! . . d3? d3?"),
            new(Leaf, "d7? d7? d7 . d7!", 0.5)) { Loudness = Event, DucksMusic = true, ReverbLevel = 0.25f },
        new("Finish", 90, new(Flute, "d5 . d5 d5 a5 - - f#5 - a5 d6 - - - -", 0.8),
            new(Harp, "d4+a4 . . . d4+f#4+a4 - - g4+b4 - a4+e5 d4+a4+d5+f#5", 0.7), new(Drum, "d3? d3? d3 . d3! . . d3 . d3 d3!"),
            new(Leaf, "d7? d7? d7 . d7! . . d7 . d7 d7!", 0.5)) { Loudness = Event, DucksMusic = true, ReverbLevel = 0.25f },
        new("AudioAd", 130, new(Flute, "a4 d5 e5 b4 - a4 - -", 0.6), new(Harp, "d4 a4 d5 a4 e4 a4 d4+a4+d5", 0.6)) { Loudness = Bonus },

        // Messages and gifts
        new("messageArrives", 90, new(Kalimba, "b5 e5", 0.8), new(Drop, "b4 e4?", 0.3)) { Takes = 2, Loudness = Detail, MinInterval = 5 },
        new("giftGiven", 90, new(Kalimba, "b5 e5 a5 - d6"), new(Harp, ". . a4+e5 - d4+a4+d5", 0.5), new(Glass, ". . . . a6", 0.25))
        {
            Loudness = Bonus,
        },

        // The mini-game in which a butterfly hides in one of several chests
        new("wings", 45, new(Leaf, "e7? . b6? . e7? . . . e7? . b6? . e7? . b6? . . . . . . ."), new(Wind, "a6>d7 - - - - - d7>a6 - - - - -", 0.1))
        {
            IsLoop = true, Loudness = Detail, ReverbLevel = 0,
        },
        new("chestKnock", 90, new(Knock, "a3 a3 . d4"), new(Marimba, "d3? d3? . a3?", 0.3)) { Takes = 2 },
        new("chestSwap", 70, new(Wind, "d5>a5 - -", 0.5), new(Knock, "d4? . . a3", 0.8)) { Takes = 3, Loudness = Detail },
    ];

    /// <summary>Effects in levels with a 3D table: pieces that collide, appear or separate, and a frozen clock.</summary>
    static readonly SoundEffect[] tableEffects =
    [
        new("pieceOnWood", 22, new(Porcelain, "d6", 0.5), new(Knock, "d5 a3?"), new(Leaf, "d7", 0.3))
        {
            Takes = 4, IsStruck = true, Loudness = Feedback - 1, MinInterval = 0.15, ReverbLevel = 0.04f,
        },
        new("pieceOnPiece", 18, new(Porcelain, "e5 b4?"), new(Knock, "a4?", 0.4))
        {
            Takes = 4, IsStruck = true, Loudness = Feedback - 1, MinInterval = 0.15, ReverbLevel = 0.04f,
        },
        new("CrashBrick_BW.16999", 30, new(Porcelain, "a5 d6?"), new(Knock, "a4", 0.5)) { Takes = 3, PitchCount = 6, Loudness = Feedback + 1 },
        new("Link_Gameplay", 50, new(Harp, "a4>d5 . d6"), new(MusicBox, ". a5 d6", 0.6), new(Porcelain, "d6", 0.4)) { Loudness = Bonus },
        new("clockFrozen", 65, new(Glass, "a6! e6 b5 a5 - d6+a6", 0.7), new(Knock, "a5 . d5", 0.4), new(Wind, "d7>d5 - - - -", 0.15))
        {
            Loudness = Bonus,
        },
    ];

    public static readonly SoundEffect[] All = [.. Common, .. tableEffects];
}
