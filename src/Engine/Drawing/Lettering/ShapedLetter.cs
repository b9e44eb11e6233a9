using System.Numerics;

namespace Trillium.Engine;

/// <summary>A letter beside its neighbours, in shares of the font's size: its number in the font, the character it stands for, its room and its shift.</summary>
readonly record struct ShapedLetter(ushort Glyph, int Character, float Advance, Vector2 Shift);
