using System.Numerics;

namespace Trillium.Engine;

/// <summary>A finger from its press to its release.</summary>
public sealed class Touch(int id, Vector2 start)
{
    public int Id { get; } = id;
    public Vector2 Start { get; } = start;
    public Vector2 Position { get; internal set; } = start;
    /// <summary>Movement since the last frame.</summary>
    public Vector2 Delta { get; internal set; }
    /// <summary>What happened to it in this frame: Began, Held, Ended or Cancelled.</summary>
    public FingerPhase Phase { get; internal set; } = FingerPhase.Began;
    /// <summary>Whether a visual caught the press, or the press is ignored.</summary>
    public bool IsHandled { get; internal set; }
    /// <summary>Whether the press follows another one at the same place so soon that the player cannot have seen what that one has changed.</summary>
    public bool IsRepeated { get; internal set; }
    /// <summary>Whether the control does not receive this touch, because it is the second half of a double click on another one. A control around it
    /// can still take over the finger, for example to scroll.</summary>
    internal bool IsIgnored { get; set; }
    /// <summary>The control that the finger pressed, or that has taken it over since then.</summary>
    public Control? Control { get; internal set; }
}
