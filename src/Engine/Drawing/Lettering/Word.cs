namespace Trillium.Engine;

/// <summary>Letters that stay together on a line, or the spaces between them.</summary>
readonly record struct Word(Range Letters, int End, float Width, float Size, TextDirection TextDirection, bool IsSpace, bool EndsLine);
