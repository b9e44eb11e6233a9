using System.Numerics;

namespace Trillium.Engine;

/// <summary>Looks down into a space. The space is left-handed: x to the right, y up, z away from the player.</summary>
public sealed class SpaceCamera
{
    /// <summary>What can be seen lies between these shares of the distance.</summary>
    const float Near = 0.7f, Far = 1.4f;

    readonly Matrix4x4 back;

    /// <param name="pitch">How far it looks down, in degrees.</param>
    /// <param name="aim">What stands in the middle of the canvas, at this distance.</param>
    /// <param name="unit">How long one unit there is on the canvas.</param>
    /// <param name="lift">How much higher on the canvas all is seen, without another slant.</param>
    public SpaceCamera(float pitch, float distance, Vector3 aim, float unit, float lift = 0)
    {
        var (sin, cos) = MathF.SinCos(pitch * MathF.PI / 180);
        Forward = new(0, -sin, cos);
        TowardsEye = Quaternion.CreateFromYawPitchRoll(0, (pitch - 90) * MathF.PI / 180, 0);
        (Aim, Unit, Lift) = (aim, unit, lift);
        // Ends with y downwards: a texture's first row is then the picture's uppermost, and front sides turn the usual way.
        Matrix = Matrix4x4.CreateLookAtLeftHanded(aim - Forward * distance, aim, Vector3.UnitY)
            * Matrix4x4.CreatePerspectiveLeftHanded(Canvas.DesignSize.X / unit * Near, Canvas.DesignSize.Y / unit * Near, distance * Near,
                distance * Far)
            * Matrix4x4.CreateScale(1, -1, 1)
            * Matrix4x4.CreateTranslation(0, -2 * lift / Canvas.DesignSize.Y, 0);
        Matrix4x4.Invert(Matrix, out back);
    }

    public Vector3 Aim { get; }
    public float Unit { get; }
    public float Lift { get; }
    public Vector3 Forward { get; }

    /// <summary>The turn of a thing whose upper side the player sees without any slant.</summary>
    public Quaternion TowardsEye { get; }

    internal Matrix4x4 Matrix { get; }

    public Vector2 ToCanvas(Vector3 place)
    {
        var clip = Vector4.Transform(place, Matrix);
        return (new Vector2(clip.X, clip.Y) / clip.W + Vector2.One) / 2 * Canvas.DesignSize;
    }

    /// <summary>The place at this height that is seen at a point of the canvas.</summary>
    public Vector3 ToSpace(Vector2 canvasPoint, float height)
    {
        var (from, direction) = Ray(canvasPoint);
        return from + direction * ((height - from.Y) / direction.Y);
    }

    /// <summary>From the eye through a point of the canvas.</summary>
    internal (Vector3 From, Vector3 Direction) Ray(Vector2 canvasPoint)
    {
        var at = canvasPoint / Canvas.DesignSize * 2 - Vector2.One;
        Vector4 near = Vector4.Transform(new Vector3(at, 0), back), far = Vector4.Transform(new Vector3(at, 1), back);
        var from = near.AsVector3() / near.W;
        return (from, Vector3.Normalize(far.AsVector3() / far.W - from));
    }
}
