namespace Trillium.Kit;

/// <summary>One pure wave within a tone: its frequency as a multiple of the note's, its loudness, and the seconds until it has died away.</summary>
readonly record struct Partial(double Ratio, double Level, double Decay);
