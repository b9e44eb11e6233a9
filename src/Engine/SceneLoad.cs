namespace Trillium.Engine;

/// <summary>A scene on its way. While held, it stops at 0.9: ready, but not shown.</summary>
public sealed class SceneLoad
{
    public float Progress { get; internal set; }
    public bool IsHeld { get; set; }
    public bool IsDone { get; internal set; }
    /// <summary>Why it never came; whoever waits for it has to look.</summary>
    public Exception? Error { get; internal set; }
}
