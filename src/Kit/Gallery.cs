using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The situations of which the workbench takes pictures. Each stands beside the screen it shows and brings the running game there.</summary>
public sealed class Gallery
{
    readonly SortedDictionary<string, Func<IEnumerator<Wait>>> situations = new(StringComparer.Ordinal);

    public IReadOnlyCollection<string> Names => situations.Keys;

    /// <summary>When the steps end, the picture is taken.</summary>
    public void Add(string name, Func<IEnumerator<Wait>> steps) => situations.Add(name, steps);

    /// <summary>One that is there as soon as it is built.</summary>
    public void Add(string name, Func<Node> build, float settle = 0.5f) => Add(name, () => Show(build(), settle));

    public IEnumerator<Wait> Steps(string name) => situations[name]();

    static IEnumerator<Wait> Show(Node thing, float settle)
    {
        Game.Current.Root.Add(thing);
        yield return Wait.Seconds(settle);
    }
}
