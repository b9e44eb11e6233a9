namespace Trillium.Kit;

/// <summary>A word in a musician's row of notes, such as "d5", with its start and length in seconds. The chord is null for sound effects.</summary>
readonly record struct Step(string Word, double Start, double Length, Chord? Chord = null);
