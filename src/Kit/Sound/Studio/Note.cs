namespace Trillium.Kit;

/// <summary>A note to play: start and length in seconds, key (and the one to which it slides), level, and take: no two strokes sound alike.</summary>
readonly record struct Note(double Start, double Length, double From, double To, double Level, int Take = 0);
