namespace Trillium.Engine;

/// <summary>Creates nodes of one kind that are reused, for example by a <see cref="Pool"/>.</summary>
public sealed class Template<T>(string name, Func<T> build) where T : Node
{
    public string Name { get; } = name;

    public T Build() => build();
}
