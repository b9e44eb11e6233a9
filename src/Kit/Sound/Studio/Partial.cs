namespace Trillium.Kit;

/// <summary>A sine wave within a tone: its frequency relative to the note, its level, and the time in seconds until it has faded.</summary>
readonly record struct Partial(double Ratio, double Level, double Decay);
