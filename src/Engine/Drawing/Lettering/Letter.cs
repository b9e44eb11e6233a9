using System.Numerics;

namespace Trillium.Engine;

/// <summary>A letter in its place in a text.</summary>
record struct Letter
{
    /// <summary>The character it stands for, counted in the text without its tags.</summary>
    public int Character { get; init; }
    public LetterArtwork? Body { get; init; }
    public LetterArtwork? Outline { get; init; }
    public TextDirection TextDirection { get; init; }
    public Color? Color { get; init; }
    public float Size { get; init; }
    public float Advance { get; init; }
    /// <summary>Where it stands on its line, from the text's upper left corner.</summary>
    public Vector2 Foot { get; set; }
    /// <summary>How it was moved about its foot.</summary>
    public Matrix3x2 Move { get; set; }
}
