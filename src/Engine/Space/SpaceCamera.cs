using System.Numerics;

namespace Trillium.Engine;

/// <summary>Looks down into a 3D space with left-handed coordinates: x to the right, y up, z away from the player.</summary>
public sealed class SpaceCamera
{
    /// <summary>The near and far limits of the visible range, as fractions of the distance between camera and target.</summary>
    const float Near = 0.7f, Far = 1.4f;

    readonly Matrix4x4 inverse;

    /// <param name="pitch">The angle by which it looks down, in degrees.</param>
    /// <param name="target">The point at which the camera looks, <paramref name="distance"/> units away.</param>
    /// <param name="unitSize">Canvas units per unit of the space, at the target.</param>
    /// <param name="lift">Moves the picture up, in canvas units, without changing the perspective.</param>
    public SpaceCamera(float pitch, float distance, Vector3 target, float unitSize, float lift = 0)
    {
        var (sin, cos) = MathF.SinCos(pitch * MathF.PI / 180);
        Forward = new(0, -sin, cos);
        FacingRotation = Quaternion.CreateFromYawPitchRoll(0, (pitch - 90) * MathF.PI / 180, 0);
        (Target, UnitSize, Lift) = (target, unitSize, lift);
        // Flip y, so that the first row of the texture is the upper one. The winding order of the mesh requires this, too.
        Matrix = Matrix4x4.CreateLookAtLeftHanded(target - Forward * distance, target, Vector3.UnitY)
            * Matrix4x4.CreatePerspectiveLeftHanded(Canvas.DesignSize.X / unitSize * Near, Canvas.DesignSize.Y / unitSize * Near, distance * Near,
                distance * Far)
            * Matrix4x4.CreateScale(1, -1, 1)
            * Matrix4x4.CreateTranslation(0, -2 * lift / Canvas.DesignSize.Y, 0);
        Matrix4x4.Invert(Matrix, out inverse);
    }

    public Vector3 Target { get; }
    /// <summary>Canvas units per unit of the space, at the target.</summary>
    public float UnitSize { get; }
    /// <summary>How far the picture is moved up, in canvas units.</summary>
    public float Lift { get; }
    public Vector3 Forward { get; }

    /// <summary>The rotation that turns a solid's upper side to the camera.</summary>
    public Quaternion FacingRotation { get; }

    internal Matrix4x4 Matrix { get; }

    public Vector2 ToCanvas(Vector3 position)
    {
        var clipPosition = Vector4.Transform(position, Matrix);
        return (new Vector2(clipPosition.X, clipPosition.Y) / clipPosition.W + Vector2.One) / 2 * Canvas.DesignSize;
    }

    /// <summary>Returns the point at this height that is visible at a point of the canvas.</summary>
    public Vector3 ToSpace(Vector2 canvasPoint, float height)
    {
        var (from, direction) = GetRay(canvasPoint);
        return from + direction * ((height - from.Y) / direction.Y);
    }

    /// <summary>Returns the camera's ray through a point of the canvas.</summary>
    internal (Vector3 From, Vector3 Direction) GetRay(Vector2 canvasPoint)
    {
        var clipPoint = canvasPoint / Canvas.DesignSize * 2 - Vector2.One;
        Vector4 near = Vector4.Transform(new Vector3(clipPoint, 0), inverse), far = Vector4.Transform(new Vector3(clipPoint, 1), inverse);
        var from = near.AsVector3() / near.W;
        return (from, Vector3.Normalize(far.AsVector3() / far.W - from));
    }
}
