using System.Numerics;

namespace Trillium.Engine;

/// <summary>How a part of a puppet stands.</summary>
record struct Pose(Vector2 Position, float Rotation, Vector2 Scale, float Alpha)
{
    public static Pose Of(Visual part) => new(part.Position, part.Rotation, part.Scale, part.Alpha);

    public readonly void Put(Visual part) => (part.Position, part.Rotation, part.Scale, part.Alpha) = (Position, Rotation, Scale, Alpha);
}
