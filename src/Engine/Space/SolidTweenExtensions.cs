using System.Numerics;

namespace Trillium.Engine;

/// <summary>The changes that a solid without weight can go through.</summary>
public static class SolidMoves
{
    public static Tween MoveTo(this Solid solid, Vector3 to, float seconds) => solid.Scope.Add(new Change<Solid, Vector3>(
        solid, s => s.Place, (s, value) => s.Place = value, to, seconds, Vector3.Lerp));

    /// <summary>The shortest way to another turn.</summary>
    public static Tween TurnTo(this Solid solid, Quaternion to, float seconds) => solid.Scope.Add(new Change<Solid, Quaternion>(
        solid, s => s.Turn, (s, value) => s.Turn = value, to, seconds, Quaternion.Slerp));

    public static Tween ScaleTo(this Solid solid, float to, float seconds) => solid.Scope.Add(new Change<Solid, float>(
        solid, s => s.Scale, (s, value) => s.Scale = value, to, seconds, Mix.Floats));
}
