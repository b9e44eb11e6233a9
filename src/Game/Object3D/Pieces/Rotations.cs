using System.Numerics;

namespace Trillium.Object3D;

/// <summary>Turns in space, told in degrees.</summary>
static class Turns
{
    /// <summary>So the pictures on pieces stand upright before the player.</summary>
    public static readonly Quaternion ToPlayer = By(0, 180, 0);

    public static Quaternion By(float x, float y, float z)
    {
        const float degree = MathF.PI / 180;
        return Quaternion.CreateFromYawPitchRoll(y * degree, x * degree, z * degree);
    }

    /// <summary>Level, with the heading that it has.</summary>
    public static Quaternion Level(Quaternion turn)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, turn);
        return Quaternion.CreateFromYawPitchRoll(MathF.Atan2(ahead.X, ahead.Z), 0, 0);
    }
}
