namespace Trillium.Engine;

/// <summary>A word, a part of one that is wider than a line, or the spaces between two words. Lines are only broken between them.</summary>
readonly record struct Word(Range Letters, int End, float Width, float Size, TextDirection TextDirection, bool IsSpace, bool EndsLine);
