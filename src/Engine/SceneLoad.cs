namespace Trillium.Engine;

/// <summary>Loads a scene. While <see cref="IsHeld"/>, the prepared scene is not shown.</summary>
public sealed class SceneLoad
{
    public float Progress { get; private set; }
    public bool IsHeld { get; set; }
    public bool IsDone { get; private set; }
    /// <summary>Why loading failed. <see cref="IsDone"/> then stays false: check both.</summary>
    public Exception? Error { get; private set; }

    internal IEnumerator<Wait> Run(Scene scene, Action<Node> show)
    {
        IEnumerator<float>? steps = null;
        while (Try(() => (steps ??= scene.Prepare()).MoveNext()))
        {
            Progress = Math.Clamp(steps!.Current, 0, 1) * 0.9f;
            yield return Wait.Frame;
        }
        if (Error is not null) yield break;
        Progress = 0.9f;
        yield return Wait.Until(() => !IsHeld);
        Node? root = null;
        if (!Try(() => (root = scene.Build()) is not null)) yield break;
        show(root!);
        Progress = 1;
        IsDone = true;
    }

    bool Try(Func<bool> step)
    {
        try
        {
            return step();
        }
        catch (Exception error)
        {
            Log.Error($"A scene could not be loaded: {error}");
            Error = error;
            return false;
        }
    }
}
