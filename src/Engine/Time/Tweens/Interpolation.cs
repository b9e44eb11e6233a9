using System.Numerics;

namespace Trillium.Engine;

/// <summary>Linear interpolations. A progress below 0 or above 1 extrapolates, for easing curves that overshoot.</summary>
static class Interpolation
{
    public static readonly Func<float, float, float, float> Floats = float.Lerp;
    public static readonly Func<Vector2, Vector2, float, Vector2> Vectors = Vector2.Lerp;
    public static readonly Func<Color, Color, float, Color> Colors = Color.Lerp;
}
