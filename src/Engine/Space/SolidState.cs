using System.Numerics;

namespace Trillium.Engine;

/// <summary>All that makes a solid look as it does.</summary>
readonly record struct SolidLook(
    Vector3 Place, Quaternion Turn, Vector3 Size, float Scale, int Face, SolidColors? Colors, bool IsCovered, bool IsLifted)
{
    /// <summary>What lies higher is nearer to the eye and looks larger, by this much at most; a lifted one shines around itself.</summary>
    const float Nearness = 1.12f, Glow = 1.7f;
    /// <summary>Away from the middle one sees more of its sides, on the canvas by as much.</summary>
    const float Slant = 6;
    /// <summary>How far shadows are blurred, in units of the space.</summary>
    const float Blur = 0.25f;

    /// <summary>Whether no part of it lies further than this from where it is in the other, and both look the same; unless told, nobody could
    /// tell one from the other.</summary>
    public bool IsLike(in SolidLook other, float distance = 0.01f) =>
        Vector3.DistanceSquared(Place, other.Place) < distance * distance
        && MathF.Abs(Quaternion.Dot(Turn, other.Turn)) > 1 - distance * distance / 5
        && MathF.Abs(Scale - other.Scale) < distance * 0.6f && (IsCovered, IsLifted, Face) == (other.IsCovered, other.IsLifted, other.Face)
        && Size == other.Size && Colors == other.Colors;

    /// <summary>The part of the canvas that the solid and its shadow can touch, at whatever height that meets something.</summary>
    public Rect Reach(SpaceCamera camera) =>
        Outline(camera).Join((this with { Place = ShadowMap.Fall(Place) }).Outline(camera).Grow(Blur * camera.Unit));

    /// <summary>The part of the canvas that the solid alone can touch.</summary>
    public Rect Outline(SpaceCamera camera)
    {
        var half = Size / 2 * Scale * (IsLifted ? Glow : 1);
        var reach = Vector3.Abs(Vector3.Transform(new(half.X, 0, 0), Turn)) + Vector3.Abs(Vector3.Transform(new(0, half.Y, 0), Turn))
            + Vector3.Abs(Vector3.Transform(new(0, 0, half.Z), Turn));
        var around = new Vector2(reach.X, reach.Z * -camera.Forward.Y + reach.Y * camera.Forward.Z) * camera.Unit * Nearness + new Vector2(Slant);
        if (IsLifted) around = new(MathF.Max(around.X, around.Y));
        var middle = camera.ToCanvas(Place);
        return Rect.FromCorners(middle - around, middle + around);
    }
}
