namespace Trillium.Kit;

/// <summary>The garden's orchestra. Each pure wave is written as its frequency (1 = the note itself), its loudness, and the seconds it rings.</summary>
public static class Instruments
{
    /// <summary>Soft mallets on wooden bars.</summary>
    public static readonly Tone Marimba = new(new(1, 1, 1.1), new(2, 0.05, 0.5), new(3.98, 0.22, 0.28), new(9.8, 0.09, 0.07));

    /// <summary>A thumb on a steel tongue over a wooden box.</summary>
    public static readonly Tone Kalimba = new(new(1, 1, 1.7), new(2, 0.10, 0.9), new(3, 0.04, 0.5), new(5.95, 0.10, 0.16), new(0.5, 0.12, 0.08));

    public static readonly Tone MusicBox = new(new(1, 0.9, 2.2), new(1.002, 0.2, 2.4), new(2.01, 0.12, 1.1), new(6.27, 0.09, 0.25));

    /// <summary>Little bells of glass.</summary>
    public static readonly Tone Glass = new(new(1, 0.8, 2.6), new(1.003, 0.3, 2.8), new(2.76, 0.16, 1.1), new(5.4, 0.06, 0.4));

    /// <summary>A plucked string: all its overtones, the high ones gone first.</summary>
    public static readonly Tone Harp = new([.. Enumerable.Range(1, 8).Select(n => new Partial(n, Math.Pow(n, -1.6), 3.0 / (0.6 + 0.4 * n)))]);

    /// <summary>A drop that falls into a pond.</summary>
    public static readonly Tone Drop = new(new(1, 1, 0.28), new(2, 0.08, 0.12));

    /// <summary>A tile of porcelain that is set down on wood.</summary>
    public static readonly Tone Porcelain = new(new(1, 1, 0.20), new(2.7, 0.3, 0.10), new(5.2, 0.12, 0.05), new(0.25, 0.5, 0.10));

    /// <summary>A wooden box that is knocked on.</summary>
    public static readonly Tone Knock = new(new(1, 1, 0.13), new(1.52, 0.5, 0.09), new(2.9, 0.2, 0.05));

    public static readonly Tone Bass = new(new(1, 1, 2.2), new(2, 0.30, 1.2), new(3, 0.10, 0.6), new(4, 0.03, 0.3)) { Attack = 0.008, Release = 0.12 };

    public static readonly Tone Flute = new(new(1, 1, 60), new(2, 0.12, 60), new(3, 0.05, 60)) { Attack = 0.07, Release = 0.16, Vibrato = 0.004 };

    /// <summary>Many soft strings; two of each, a little out of tune, make them wide.</summary>
    public static readonly Tone Strings = new(
        new(0.9985, 0.5, 60), new(1.0015, 0.5, 60), new(1.998, 0.13, 60), new(2.003, 0.13, 60), new(3.002, 0.06, 60), new(4.004, 0.02, 60))
    { Attack = 0.7, Release = 1.1 };

    /// <summary>A brush on a drum, a dry leaf underfoot.</summary>
    public static readonly Breath Leaf = new(1.6) { Decay = 0.09 };

    public static readonly Breath Shaker = new(0.9) { Attack = 0.012, Decay = 0.07 };

    public static readonly Breath Wind = new(1.1) { Attack = 0.25, Release = 0.35 };
}
