using System.Numerics;

namespace Trillium.Engine;

/// <summary>A letter from the text shaper: its glyph id, the index of its character, its width and offset relative to the font size.</summary>
readonly record struct ShapedLetter(ushort Glyph, int CharacterIndex, float Advance, Vector2 Offset);
