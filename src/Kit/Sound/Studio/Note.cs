namespace Trillium.Kit;

/// <summary>A note as it is played: when and how long in seconds, on which key (and to which it slides), and how loud.</summary>
readonly record struct Note(double Start, double Length, double From, double To, double Level);
