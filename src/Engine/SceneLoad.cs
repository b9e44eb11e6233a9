namespace Trillium.Engine;

/// <summary>The progress of loading a scene. While <see cref="IsHeld"/>, it stops at 0.9: ready, but not shown.</summary>
public sealed class SceneLoad
{
    public float Progress { get; internal set; }
    public bool IsHeld { get; set; }
    public bool IsDone { get; internal set; }
    /// <summary>Why loading failed. <see cref="IsDone"/> then stays false: check both.</summary>
    public Exception? Error { get; internal set; }
}
