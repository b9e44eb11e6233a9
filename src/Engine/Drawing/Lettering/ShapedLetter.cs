using System.Numerics;

namespace Trillium.Engine;

/// <summary>A letter beside its neighbours: its number in the font, its character, and its room and shift in shares of the font's size.</summary>
readonly record struct ShapedLetter(ushort Glyph, int Character, float Advance, Vector2 Shift);
