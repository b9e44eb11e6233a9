using System.Numerics;

namespace Trillium.Object3D;

/// <summary>Calculates rotations of pieces on the 3D table.</summary>
static class Rotations
{
    /// <summary>Rotation of a piece that lies flat, with its picture upright for the player.</summary>
    public static readonly Quaternion PictureUpright = FromDegrees(0, 180, 0);

    public static Quaternion FromDegrees(float x, float y, float z)
    {
        const float radiansPerDegree = MathF.PI / 180;
        return Quaternion.CreateFromYawPitchRoll(y * radiansPerDegree, x * radiansPerDegree, z * radiansPerDegree);
    }

    /// <summary>Returns the rotation of a piece that lies flat but keeps its direction on the table.</summary>
    public static Quaternion ToHorizontal(Quaternion rotation)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        return Quaternion.CreateFromYawPitchRoll(MathF.Atan2(forward.X, forward.Z), 0, 0);
    }
}
