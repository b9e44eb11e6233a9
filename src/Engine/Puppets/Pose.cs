using System.Numerics;

namespace Trillium.Engine;

/// <summary>Position, rotation, scale and opacity of a part of a puppet.</summary>
record struct Pose(Vector2 Position, float Rotation, Vector2 Scale, float Alpha)
{
    public static Pose Of(Visual part) => new(part.Position, part.Rotation, part.Scale, part.Alpha);

    public readonly void ApplyTo(Visual part) => (part.Position, part.Rotation, part.Scale, part.Alpha) = (Position, Rotation, Scale, Alpha);
}
