using System.Numerics;

namespace Trillium.Engine;

/// <summary>A letter from the text shaper. Advance and offset are relative to the font size.</summary>
readonly record struct ShapedLetter(ushort Glyph, int CharacterIndex, float Advance, Vector2 Offset);
