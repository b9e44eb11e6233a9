namespace Trillium.Engine;

/// <summary>A word, a part of a word that is too wide for one line, or the spaces between two words.</summary>
readonly record struct Word(Range Letters, int End, float Width, float Size, TextDirection TextDirection, bool IsSpace, bool EndsLine);
