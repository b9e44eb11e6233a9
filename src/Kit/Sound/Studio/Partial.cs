namespace Trillium.Kit;

/// <summary>A sine wave within a tone: its frequency relative to the note, its level, and the seconds until it has faded in a note of 440 Hz. Lower
/// notes ring longer.</summary>
readonly record struct Partial(double FrequencyRatio, double Level, double Decay);
