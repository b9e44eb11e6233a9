namespace Trillium.Kit;

/// <summary>A note as it is played: when and how long in seconds, on which key (and to which it slides), how loud, and in which take: no two
/// strokes are the same.</summary>
readonly record struct Note(double Start, double Length, double From, double To, double Level, int Take = 0);
