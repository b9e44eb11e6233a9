using System.Numerics;

namespace Trillium.Engine;

/// <summary>Linear interpolations. Values below 0 and above 1 extrapolate, for easing curves that overshoot.</summary>
static class Interpolation
{
    public static readonly Func<float, float, float, float> Floats = float.Lerp;
    public static readonly Func<Vector2, Vector2, float, Vector2> Vectors = Vector2.Lerp;
    public static readonly Func<Color, Color, float, Color> Colors = Color.Lerp;
}
