namespace Trillium.Engine;

/// <summary>A part of the program that takes the former one's place: its nodes are built when it is shown.</summary>
public abstract class Scene(string name)
{
    public string Name { get; } = name;

    /// <summary>Gets ready in steps, a share of 0 to 1 after each; one step a frame.</summary>
    protected internal virtual IEnumerator<float> Prepare()
    {
        yield break;
    }

    protected internal abstract Node Build();
}
