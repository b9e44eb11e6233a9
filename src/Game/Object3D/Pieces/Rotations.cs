using System.Numerics;

namespace Trillium.Object3D;

/// <summary>Rotations in space.</summary>
static class Rotations
{
    /// <summary>Pictures on pieces stand upright and face the player.</summary>
    public static readonly Quaternion FacingPlayer = FromDegrees(0, 180, 0);

    public static Quaternion FromDegrees(float x, float y, float z)
    {
        const float degree = MathF.PI / 180;
        return Quaternion.CreateFromYawPitchRoll(y * degree, x * degree, z * degree);
    }

    /// <summary>Returns a horizontal rotation with the same heading.</summary>
    public static Quaternion ToHorizontal(Quaternion rotation)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, rotation);
        return Quaternion.CreateFromYawPitchRoll(MathF.Atan2(ahead.X, ahead.Z), 0, 0);
    }
}
