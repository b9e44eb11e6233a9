using System.Numerics;

namespace Trillium.Engine;

/// <summary>A finger from its press to its release.</summary>
public sealed class Touch(int id, Vector2 start)
{
    public int Id { get; } = id;
    public Vector2 Start { get; } = start;
    public Vector2 Position { get; internal set; } = start;
    /// <summary>Its way since the last frame.</summary>
    public Vector2 Step { get; internal set; }
    /// <summary>Began, Held, Ended or Cancelled: what happened to it in this frame.</summary>
    public FingerPhase Phase { get; internal set; } = FingerPhase.Began;
    /// <summary>Whether something on a canvas caught the press: then the board below must not act on it.</summary>
    public bool IsCaught { get; internal set; }
    /// <summary>The control that follows it.</summary>
    public Control? Holder { get; internal set; }
}
