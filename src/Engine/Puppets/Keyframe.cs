using System.Numerics;

namespace Trillium.Engine;

/// <summary>The value of a part at one moment of an <see cref="AnimationClip"/>, and the easing from the previous keyframe. Written as (time, value)
/// or (time, x, y), optionally with an ease.</summary>
public readonly record struct Keyframe(float Time, Vector2 Value, Ease Ease)
{
    public static implicit operator Keyframe((float Time, float Value) keyframe) => (keyframe.Time, keyframe.Value, Ease.InOutSine);
    public static implicit operator Keyframe((float Time, float X, float Y) keyframe) => (keyframe.Time, keyframe.X, keyframe.Y, Ease.InOutSine);
    public static implicit operator Keyframe((float Time, float Value, Ease Ease) keyframe) =>
        (keyframe.Time, keyframe.Value, keyframe.Value, keyframe.Ease);
    public static implicit operator Keyframe((float Time, float X, float Y, Ease Ease) keyframe) =>
        new(keyframe.Time, new(keyframe.X, keyframe.Y), keyframe.Ease);
}
