namespace Trillium.Engine;

/// <summary>Letters that are not separated by a line break, or the spaces between such words.</summary>
readonly record struct Word(Range Letters, int End, float Width, float Size, TextDirection TextDirection, bool IsSpace, bool EndsLine);
