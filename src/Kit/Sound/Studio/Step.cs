namespace Trillium.Kit;

/// <summary>A word in a row of notes, its start and length in seconds, and the current chord if there is one.</summary>
readonly record struct Step(string Word, double Start, double Length, Chord? Chord = null);
