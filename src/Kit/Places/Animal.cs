using System.Numerics;

namespace Trillium.Kit;

/// <summary>An animal that can be animated: its drawing, and the points about which its parts turn. All animals are drawn in the same square, 320
/// units wide, with similar proportions.</summary>
/// <param name="Name">Name of its drawing in scenes/animals.</param>
public sealed record Animal(string Name)
{
    public Vector2 Neck { get; init; } = new(160, 184);
    public Vector2 LeftEar { get; init; } = new(104, 70);
    public Vector2 RightEar { get; init; } = new(216, 70);
    public Vector2 LeftPaw { get; init; } = new(122, 206);
    public Vector2 RightPaw { get; init; } = new(198, 206);
    public Vector2 Tail { get; init; } = new(210, 276);

    /// <summary>Angles of the left and right paw when it cheers.</summary>
    public Vector2 CheerAngles { get; init; } = new(116, -116);

    /// <summary>Distance between the bottom of its body and the ground, for example the height of the water in which it swims.</summary>
    public float Gap { get; init; }

    /// <summary>Scale in its place.</summary>
    public float Size { get; init; } = 0.62f;
}
