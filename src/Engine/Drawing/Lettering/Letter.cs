using System.Numerics;

namespace Trillium.Engine;

/// <summary>A positioned letter of a text.</summary>
record struct Letter
{
    /// <summary>The index of its character in the text without tags.</summary>
    public int CharacterIndex { get; init; }
    /// <summary>The letter without its stroke. Null for a space.</summary>
    public LetterArtwork? Body { get; init; }
    /// <summary>The letter with its stroke, drawn below the body. Null if there is no stroke.</summary>
    public LetterArtwork? StrokedBody { get; init; }
    public TextDirection TextDirection { get; init; }
    /// <summary>If null, the letter has the colours of the text style.</summary>
    public Color? Color { get; init; }
    /// <summary>The font size.</summary>
    public float Size { get; init; }
    /// <summary>The distance to the origin of the next letter.</summary>
    public float Advance { get; init; }
    /// <summary>Its origin on the baseline, measured from the upper left corner of the text.</summary>
    public Vector2 Origin { get; set; }
    /// <summary>An additional transformation relative to its origin.</summary>
    public Matrix3x2 Transform { get; set; }
}
