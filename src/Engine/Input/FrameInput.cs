using System.Numerics;

namespace Trillium.Engine;

/// <summary>Input since the last frame: fingers, keys, typed text, mouse wheel.</summary>
public sealed class FrameInput
{
    public List<Finger> Fingers { get; } = [];
    public List<Key> Keys { get; } = [];
    /// <summary>Whether Shift is held.</summary>
    public bool Shift { get; set; }
    public string TypedText { get; set; } = "";
    /// <summary>How far the mouse wheel was turned, in notches.</summary>
    public Vector2 Wheel { get; set; }
    /// <summary>Whether another window has the focus.</summary>
    public bool IsInBackground { get; set; }

    public void Clear()
    {
        Fingers.Clear();
        Keys.Clear();
        Shift = false;
        TypedText = "";
        Wheel = default;
        IsInBackground = false;
    }
}
