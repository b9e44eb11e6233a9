namespace Trillium.Kit;

/// <summary>One word of a row of notes, the time it fills in seconds, and the harmony around it if there is one.</summary>
readonly record struct Step(string Word, double Start, double Length, Chord? Chord = null);
