using System.Numerics;

namespace Trillium.Engine;

/// <summary>What the outside told the game since the last frame: fingers, keys, typed text, wheel. Refilled for every frame.</summary>
public sealed class FrameInput
{
    public List<Finger> Fingers { get; } = [];
    public List<Key> Keys { get; } = [];
    /// <summary>Whether shift is held: arrow keys then select.</summary>
    public bool Shift { get; set; }
    public string Typed { get; set; } = "";
    public Vector2 Wheel { get; set; }

    public void Clear()
    {
        Fingers.Clear();
        Keys.Clear();
        Shift = false;
        Typed = "";
        Wheel = default;
    }
}
