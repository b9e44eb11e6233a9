namespace Trillium.Engine;

/// <summary>A named way to build one kind of node. Pools tell copies apart by it.</summary>
public sealed class Template<T>(string name, Func<T> build) where T : Node
{
    public string Name { get; } = name;

    public T Build() => build();
}
