using System.Numerics;

namespace Trillium.Engine;

/// <summary>The ways between two values; beyond 0 and 1 they go on, as an overshooting ease asks.</summary>
static class Mix
{
    public static readonly Func<float, float, float, float> Floats = float.Lerp;
    public static readonly Func<Vector2, Vector2, float, Vector2> Vectors = Vector2.Lerp;
    public static readonly Func<Color, Color, float, Color> Colors = Color.Lerp;
}
