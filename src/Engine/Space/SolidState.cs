using System.Numerics;

namespace Trillium.Engine;

/// <summary>Everything that determines how a solid looks.</summary>
readonly record struct SolidState(
    Vector3 Position, Quaternion Rotation, Vector3 Size, float Scale, int FaceIndex, SolidColors? Colors, bool IsCovered, bool HasGlow)
{
    /// <summary>Upper limits: how much perspective enlarges a solid, and how large its glow is, relative to the solid.</summary>
    const float MaxPerspective = 1.12f, MaxGlowScale = 1.7f;
    /// <summary>A margin around the calculated area, in canvas units: perspective shows more of a solid's sides away from the centre of the
    /// canvas.</summary>
    const float SideMargin = 6;
    /// <summary>How far the blur can widen a shadow, in units of the space.</summary>
    const float ShadowBlur = 0.25f;

    /// <summary>Whether both look the same, apart from small changes of position, rotation and scale. With the default distance, these are not
    /// visible.</summary>
    public bool IsSimilar(in SolidState other, float distance = 0.01f) =>
        Vector3.DistanceSquared(Position, other.Position) < distance * distance
        && MathF.Abs(Quaternion.Dot(Rotation, other.Rotation)) > 1 - distance * distance / 5
        && MathF.Abs(Scale - other.Scale) < distance * 0.6f && (IsCovered, HasGlow, FaceIndex) == (other.IsCovered, other.HasGlow, other.FaceIndex)
        && Size == other.Size && Colors == other.Colors;

    /// <summary>Returns the part of the canvas that the solid and its shadow can touch.</summary>
    public Rect GetAreaWithShadow(SpaceCamera camera) =>
        GetArea(camera).Union((this with { Position = ShadowMap.ProjectToGround(Position) }).GetArea(camera).Inflate(ShadowBlur * camera.UnitSize));

    /// <summary>Returns the part of the canvas that the solid can touch, without its shadow.</summary>
    public Rect GetArea(SpaceCamera camera)
    {
        var halfSize = Size / 2 * Scale * (HasGlow ? MaxGlowScale : 1);
        var reach = Vector3.Abs(Vector3.Transform(new(halfSize.X, 0, 0), Rotation)) + Vector3.Abs(Vector3.Transform(new(0, halfSize.Y, 0), Rotation))
            + Vector3.Abs(Vector3.Transform(new(0, 0, halfSize.Z), Rotation));
        var canvasReach = new Vector2(reach.X, reach.Z * -camera.Forward.Y + reach.Y * camera.Forward.Z) * camera.UnitSize * MaxPerspective
            + new Vector2(SideMargin);
        if (HasGlow) canvasReach = new(MathF.Max(canvasReach.X, canvasReach.Y));
        var middle = camera.ToCanvas(Position);
        return Rect.FromCorners(middle - canvasReach, middle + canvasReach);
    }
}
