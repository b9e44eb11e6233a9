namespace Trillium.Kit;

/// <summary>The garden's orchestra. A tone is made of pure waves, written as frequency (1 = the note's), loudness, and seconds of ringing.</summary>
public static class Instruments
{
    /// <summary>Soft mallets on wooden bars.</summary>
    public static readonly Instrument Marimba = new Tone(
        new(1, 1, 1.1), new(2, 0.05, 0.5), new(3.98, 0.22, 0.28), new(9.8, 0.09, 0.07));

    /// <summary>A thumb on steel tongues over a wooden box.</summary>
    public static readonly Instrument Kalimba = new Tone(
        new(0.5, 0.12, 0.08), new(1, 1, 1.7), new(2, 0.14, 0.9), new(3, 0.07, 0.5), new(5.95, 0.14, 0.2), new(13.1, 0.07, 0.04));

    public static readonly Instrument MusicBox = new Tone(
        new(1, 0.9, 2), new(1.002, 0.2, 2.2), new(2.01, 0.12, 1.1), new(6.27, 0.09, 0.25));

    /// <summary>Little bells of glass.</summary>
    public static readonly Instrument Glass = new Tone(
        new(1, 0.8, 2.4), new(1.003, 0.3, 2.6), new(2.76, 0.16, 1.1), new(5.4, 0.06, 0.4));

    /// <summary>Plucked strings, with all their overtones, the high ones gone first.</summary>
    public static readonly Instrument Harp = new Tone(
        new(1, 1, 2.4), new(2, 0.5, 1.8), new(3, 0.3, 1.4), new(4, 0.17, 1.1),
        new(5, 0.07, 0.9), new(6, 0.1, 0.8), new(7, 0.08, 0.7), new(8, 0.05, 0.6));

    public static readonly Instrument Bass = new Tone(
        new(1, 1, 2.2), new(2, 0.3, 1.2), new(3, 0.1, 0.6), new(4, 0.03, 0.3))
    { Attack = 0.008, Release = 0.12 };

    public static readonly Instrument Flute = new Tone(
        new(1, 1, 60), new(2, 0.2, 60), new(3, 0.1, 60), new(4, 0.03, 60))
    { Attack = 0.07, Release = 0.16, Vibrato = 0.004 };

    /// <summary>Many soft strings: waves that lie a little apart make one wide one.</summary>
    public static readonly Instrument Strings = new Tone(
        new(0.9976, 0.13, 60), new(1, 0.75, 60), new(1.0035, 0.13, 60), new(1.998, 0.2, 60),
        new(2.005, 0.08, 60), new(2.996, 0.1, 60), new(3.007, 0.05, 60), new(4.004, 0.04, 60))
    { Attack = 0.7, Release = 1.1 };

    /// <summary>A small bird, far off.</summary>
    public static readonly Instrument Bird = new Tone(
        new(1, 1, 60), new(2, 0.04, 60))
    { Attack = 0.02, Release = 0.05 };

    /// <summary>A drop that falls into a pond.</summary>
    public static readonly Instrument Drop = new Tone(
        new(1, 1, 0.28), new(2, 0.08, 0.12));

    /// <summary>A tile that is set down.</summary>
    public static readonly Instrument Porcelain = new Tone(
        new(0.25, 0.5, 0.1), new(1, 1, 0.2), new(2.7, 0.3, 0.1), new(5.2, 0.12, 0.05));

    /// <summary>Knuckles on a wooden box.</summary>
    public static readonly Instrument Knock = new Tone(
        new(1, 1, 0.13), new(1.52, 0.5, 0.09), new(2.9, 0.2, 0.05));

    /// <summary>A dry leaf underfoot, or a brush on a drum.</summary>
    public static readonly Instrument Leaf = new Breath(Octaves: 1.6) { Decay = 0.09 };

    public static readonly Instrument Shaker = new Breath(Octaves: 0.9) { Attack = 0.012, Decay = 0.07 };

    public static readonly Instrument Wind = new Breath(Octaves: 0.8) { Attack = 0.2, Release = 0.3 };
}
