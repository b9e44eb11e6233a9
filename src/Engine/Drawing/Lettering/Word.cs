namespace Trillium.Engine;

/// <summary>A word, a part of a word that is too wide for one line, a sequence of spaces, or an empty line.</summary>
/// <param name="Size">The largest font size of its letters.</param>
readonly record struct Word(Range LetterRange, int End, float Width, float Size, TextDirection TextDirection, bool IsSpace, bool BreaksLine);
