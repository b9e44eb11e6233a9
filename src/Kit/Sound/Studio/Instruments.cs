namespace Trillium.Kit;

/// <summary>All instruments. Most list the sine waves of their tone, each with its frequency relative to the note, its loudness, and the seconds
/// until it has faded in a note of 440 Hz. Lower notes ring longer.</summary>
public static class Instruments
{
    static readonly double[] woodResonances = [185, 420, 960, 2300, 4700];

    /// <summary>Soft mallets on wooden bars.</summary>
    public static readonly Instrument Marimba = new StruckTone(
        new(1, 1, 1.1), new(2, 0.06, 0.5), new(3.98, 0.28, 0.3), new(9.8, 0.22, 0.09), new(17.2, 0.1, 0.04))
    { BodyResonances = woodResonances, AttackNoise = new(Octaves: 2.2) { FixedFrequency = 3600, Decay = 0.035, Level = 0.36 } };

    /// <summary>Steel tongues on a wooden box, plucked with the thumb.</summary>
    public static readonly Instrument Kalimba = new StruckTone(
        new(0.5, 0.12, 0.08), new(1, 1, 1.7), new(2, 0.24, 1.1), new(3, 0.16, 0.7), new(5.95, 0.42, 0.42), new(6.03, 0.14, 0.45),
        new(9.4, 0.12, 0.2), new(13.1, 0.16, 0.1))
    { BodyResonances = woodResonances, AttackNoise = new(Octaves: 2) { FixedFrequency = 4800, Decay = 0.04, Level = 0.38 } };

    public static readonly Instrument MusicBox = new StruckTone(
        new(1, 0.9, 2), new(1.002, 0.2, 2.2), new(2.01, 0.2, 1.2), new(3.02, 0.1, 0.8), new(6.27, 0.32, 0.55), new(11.4, 0.18, 0.28))
    { AttackNoise = new(Octaves: 1.4) { FixedFrequency = 6000, Decay = 0.02, Level = 0.2 } };

    /// <summary>Little bells of glass.</summary>
    public static readonly Instrument Glass = new StruckTone(
        new(1, 0.8, 2.4), new(1.003, 0.3, 2.6), new(2.76, 0.22, 1.2), new(5.4, 0.18, 0.7), new(8.93, 0.11, 0.35))
    { AttackNoise = new(Octaves: 1.2) { FixedFrequency = 7000, Decay = 0.012, Level = 0.06 } };

    /// <summary>Plucked strings with many overtones. The high ones fade first.</summary>
    public static readonly Instrument Harp = new StruckTone(
        new(1, 1, 2.4), new(2, 0.55, 1.8), new(3, 0.36, 1.4), new(4, 0.24, 1.1), new(5, 0.12, 0.9), new(6, 0.14, 0.75), new(7.01, 0.11, 0.6),
        new(8.01, 0.08, 0.5), new(9.02, 0.07, 0.4), new(10.03, 0.06, 0.33), new(11.04, 0.05, 0.28), new(12.06, 0.05, 0.24),
        new(14.1, 0.04, 0.18), new(16.1, 0.03, 0.14), new(18.2, 0.03, 0.1), new(21.3, 0.02, 0.08))
    { BodyResonances = woodResonances, AttackNoise = new(Octaves: 2) { FixedFrequency = 4200, Decay = 0.025, Level = 0.12 } };

    public static readonly Instrument Bass = new StruckTone(
        new(1, 1, 2.2), new(2, 0.7, 1.6), new(3, 0.5, 1.2), new(4, 0.28, 0.8), new(5, 0.12, 0.5), new(6, 0.06, 0.3), new(8, 0.03, 0.15))

    {
        Attack = 0.008, Release = 0.12, BodyResonances = [70, 190, 430],
        AttackNoise = new(Octaves: 1.6) { FixedFrequency = 1400, Decay = 0.04, Level = 0.06 }
    };

    public static readonly Instrument Flute = new BlownTone(1, 0.3, 0.2, 0.08, 0.05, 0.025)
    { BreathLevel = 0.05, Attack = 0.05, Release = 0.12 };

    /// <summary>Many soft strings: slightly different frequencies sound like one wide tone.</summary>
    public static readonly Instrument Strings = new StruckTone(
        new(0.9976, 0.13, 60), new(1, 0.75, 60), new(1.0035, 0.13, 60), new(1.998, 0.22, 60), new(2.005, 0.1, 60), new(2.996, 0.15, 60),
        new(4.004, 0.09, 60), new(5.013, 0.08, 60), new(6.01, 0.06, 60), new(8.02, 0.05, 60), new(11.03, 0.03, 60))
    { Attack = 0.7, Release = 1.1, BodyResonances = [290, 1100, 2800] };

    /// <summary>A small, distant bird.</summary>
    public static readonly Instrument Bird = new StruckTone(
        new(1, 1, 60), new(2, 0.04, 60))
    { Attack = 0.02, Release = 0.05 };

    /// <summary>A drop that falls into water.</summary>
    public static readonly Instrument Drop = new StruckTone(
        new(1, 1, 0.28), new(2, 0.08, 0.12));

    /// <summary>A tile that is put down.</summary>
    public static readonly Instrument Porcelain = new StruckTone(
        new(0.25, 0.5, 0.1), new(1, 1, 0.2), new(2.7, 0.3, 0.1), new(5.2, 0.16, 0.06), new(8.1, 0.07, 0.03))
    { AttackNoise = new(Octaves: 2) { FixedFrequency = 5500, Decay = 0.015, Level = 0.15 } };

    /// <summary>Knuckles on a wooden box.</summary>
    public static readonly Instrument Knock = new StruckTone(
        new(1, 1, 0.13), new(1.52, 0.5, 0.09), new(2.9, 0.25, 0.05), new(5.3, 0.1, 0.03))
    { BodyResonances = woodResonances, AttackNoise = new(Octaves: 2.4) { FixedFrequency = 2600, Decay = 0.02, Level = 0.2 } };

    /// <summary>A hand on the skin of a small drum.</summary>
    public static readonly Instrument Drum = new StruckTone(
        new(1, 1, 0.45), new(1.59, 0.45, 0.22), new(2.14, 0.3, 0.16), new(2.65, 0.18, 0.12), new(3.5, 0.1, 0.08))
    { AttackNoise = new(Octaves: 2.6) { FixedFrequency = 1700, Decay = 0.05, Level = 0.2 } };

    /// <summary>A thin metal bar, struck lightly.</summary>
    public static readonly Instrument Triangle = new StruckTone(
        new(1, 0.3, 1.6), new(2.37, 0.6, 1.4), new(3.64, 0.5, 1.1), new(4.9, 0.35, 0.7), new(6.3, 0.2, 0.4));

    /// <summary>A handful of small bells on a strap.</summary>
    public static readonly Instrument SleighBells = new StruckTone(
        new(1, 0.5, 0.12), new(1.13, 0.5, 0.1), new(1.31, 0.4, 0.11), new(1.62, 0.3, 0.08), new(1.9, 0.2, 0.06))
    { Attack = 0.008, AttackNoise = new(Octaves: 1) { FixedFrequency = 7500, Attack = 0.01, Decay = 0.08, Level = 0.6 } };

    /// <summary>A dry leaf underfoot, or a brush on a drum.</summary>
    public static readonly Instrument Leaf = new FilteredNoise(Octaves: 1.6) { Decay = 0.09 };

    public static readonly Instrument Shaker = new FilteredNoise(Octaves: 0.9) { Attack = 0.012, Decay = 0.07 };

    public static readonly Instrument Wind = new FilteredNoise(Octaves: 0.8) { Attack = 0.2, Release = 0.3 };
}
