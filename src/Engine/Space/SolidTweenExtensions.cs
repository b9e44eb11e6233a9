using System.Numerics;

namespace Trillium.Engine;

/// <summary>Creates tweens for solids. Move and turn only solids without physics: the simulation moves the others.</summary>
public static class SolidTweenExtensions
{
    public static Tween MoveTo(this Solid solid, Vector3 to, float seconds) => solid.Scope.Add(new PropertyTween<Solid, Vector3>(
        solid, s => s.Position, (s, value) => s.Position = value, to, seconds, Vector3.Lerp));

    /// <summary>Rotates it by the shortest way.</summary>
    public static Tween TurnTo(this Solid solid, Quaternion to, float seconds) => solid.Scope.Add(new PropertyTween<Solid, Quaternion>(
        solid, s => s.Rotation, (s, value) => s.Rotation = value, to, seconds, Quaternion.Slerp));

    public static Tween ScaleTo(this Solid solid, float to, float seconds) => solid.Scope.Add(new PropertyTween<Solid, float>(
        solid, s => s.Scale, (s, value) => s.Scale = value, to, seconds, Interpolation.Floats));
}
