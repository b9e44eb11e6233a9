using System.Numerics;

namespace Trillium.Kit;

/// <summary>An animal to animate: its drawing, and the points about which its parts turn. The drawing is a square 320 units wide.</summary>
/// <param name="Name">Name of its drawing in scenes/animals.</param>
public sealed record Animal(string Name)
{
    public Vector2 Neck { get; init; } = new(160, 184);
    public Vector2 LeftEar { get; init; } = new(104, 70);
    public Vector2 RightEar { get; init; } = new(216, 70);
    public Vector2 LeftPaw { get; init; } = new(122, 206);
    public Vector2 RightPaw { get; init; } = new(198, 206);
    public Vector2 Tail { get; init; } = new(210, 276);

    /// <summary>Angles of the raised left (X) and right (Y) paw when the animal cheers, in degrees.</summary>
    public Vector2 CheerAngles { get; init; } = new(116, -116);

    /// <summary>Distance in the drawing between the body of a swimming animal and the line on which other animals stand.</summary>
    public float SpaceBelowBody { get; init; }

    /// <summary>Scale of the drawing in the background scene.</summary>
    public float Zoom { get; init; } = 0.62f;
}
