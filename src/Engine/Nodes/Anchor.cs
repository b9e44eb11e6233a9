using System.Numerics;

namespace Trillium.Engine;

/// <summary>The point or area of the parent to which a box is attached, as fractions of the parent. An area stretches the box.</summary>
public readonly record struct Anchor(Vector2 Min, Vector2 Max)
{
    public static Anchor At(float x, float y) => new(new Vector2(x, y), new Vector2(x, y));

    public static readonly Anchor TopLeft = At(0, 0);
    public static readonly Anchor Top = At(0.5f, 0);
    public static readonly Anchor TopRight = At(1, 0);
    public static readonly Anchor Left = At(0, 0.5f);
    public static readonly Anchor Center = At(0.5f, 0.5f);
    public static readonly Anchor Right = At(1, 0.5f);
    public static readonly Anchor BottomLeft = At(0, 1);
    public static readonly Anchor Bottom = At(0.5f, 1);
    public static readonly Anchor BottomRight = At(1, 1);
    /// <summary>The whole parent. The box is then larger than the parent by its <see cref="Box.Size"/>.</summary>
    public static readonly Anchor Fill = new(Vector2.Zero, Vector2.One);
    /// <summary>The whole upper edge: stretches the box in width only.</summary>
    public static readonly Anchor FillTop = new(Vector2.Zero, new(1, 0));
    /// <summary>The whole lower edge: stretches the box in width only.</summary>
    public static readonly Anchor FillBottom = new(new(0, 1), Vector2.One);
}
