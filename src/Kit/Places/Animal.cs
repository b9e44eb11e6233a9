using System.Numerics;

namespace Trillium.Kit;

/// <summary>An animal in its parts, and the points of its drawing about which they turn. All animals are drawn on the same frame and mostly
/// grown alike.</summary>
/// <param name="Name">That of its drawing among the animals of the scenes.</param>
public sealed record Animal(string Name)
{
    public Vector2 Neck { get; init; } = new(160, 184);
    public Vector2 LeftEar { get; init; } = new(104, 70);
    public Vector2 RightEar { get; init; } = new(216, 70);
    public Vector2 LeftPaw { get; init; } = new(122, 206);
    public Vector2 RightPaw { get; init; } = new(198, 206);
    public Vector2 Tail { get; init; } = new(210, 276);

    /// <summary>How far its paws turn, the left one and the right one, to fly up when it is glad.</summary>
    public Vector2 Wave { get; init; } = new(116, -116);

    /// <summary>Distance between the bottom of its body and the ground, for example the height of the water in which it swims.</summary>
    public float Gap { get; init; }

    /// <summary>How large it is on its stage.</summary>
    public float Size { get; init; } = 0.62f;
}
