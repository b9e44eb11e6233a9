namespace Trillium.Engine;

/// <summary>A way to build one kind of node, named for who reads it. Pools keep the copies of each apart.</summary>
public sealed class Template<T>(string name, Func<T> build) where T : Node
{
    public string Name { get; } = name;

    public T Build() => build();
}
