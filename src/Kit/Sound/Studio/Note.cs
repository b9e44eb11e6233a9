namespace Trillium.Kit;

/// <summary>A note to play: start and length in seconds, key (and the one to which it slides), level, and number of the take, because no two strokes
/// sound the same.</summary>
readonly record struct Note(double Start, double Length, double From, double To, double Level, int Take = 0);
