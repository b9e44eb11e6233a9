namespace Trillium.Engine;

/// <summary>A part of the game with its own tree of nodes. Only one scene is shown at a time.</summary>
public abstract class Scene(string name)
{
    public string Name { get; } = name;

    /// <summary>Prepares the scene, one step per frame. Each step returns the progress from 0 to 1.</summary>
    protected internal virtual IEnumerator<float> Prepare()
    {
        yield break;
    }

    protected internal abstract Node Build();
}
