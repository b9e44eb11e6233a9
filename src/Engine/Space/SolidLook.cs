using System.Numerics;

namespace Trillium.Engine;

/// <summary>All that makes a solid look as it does.</summary>
readonly record struct SolidLook(
    Vector3 Place, Quaternion Turn, Vector3 Size, float Scale, int Face, SolidColors? Colors, bool IsCovered, bool IsLifted)
{
    /// <summary>How far from its middle it can be seen, as a share of its half diagonal: what lies higher is nearer to the eye, and a lifted one
    /// shines around itself.</summary>
    const float Spread = 1.45f;

    /// <summary>Whether nobody could tell one from the other.</summary>
    public bool IsLike(in SolidLook other) =>
        Vector3.DistanceSquared(Place, other.Place) < 0.005f * 0.005f && MathF.Abs(Quaternion.Dot(Turn, other.Turn)) > 0.999995f
        && MathF.Abs(Scale - other.Scale) < 0.003f && (IsCovered, IsLifted, Face) == (other.IsCovered, other.IsLifted, other.Face)
        && Size == other.Size && Colors == other.Colors;

    /// <summary>The part of the canvas that the solid and its shadow can touch.</summary>
    public Rect Reach(SpaceCamera camera)
    {
        Vector2 solid = camera.ToCanvas(Place), shadow = camera.ToCanvas(ShadowMap.Fall(Place));
        var around = new Vector2(Size.Length() / 2 * Scale * camera.Unit * Spread);
        return Rect.FromCorners(Vector2.Min(solid, shadow) - around, Vector2.Max(solid, shadow) + around);
    }
}
