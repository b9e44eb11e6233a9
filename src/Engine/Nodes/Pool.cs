namespace Trillium.Engine;

/// <summary>Hands out copies of templates and takes them back, the last one back first out.
/// They come in the state in which they were given back.</summary>
public sealed class Pool
{
    readonly Dictionary<object, Stack<Node>> free = [];

    /// <summary>The game's own.</summary>
    public static Pool I => Game.Current.Get(() => new Pool());

    public T Take<T>(Template<T> template, Node parent) where T : Node
    {
        Node? copy = null;
        if (free.TryGetValue(template, out var copies))
            while (copies.TryPop(out copy) && !copy.IsAlive) { }
        copy ??= template.Build();
        copy.Template = template;
        copy.Active = true;
        return parent.Add((T)copy);
    }

    /// <summary>A copy of one of these templates: the higher a weight, the more often it is that one.</summary>
    public T Take<T>(IReadOnlyList<(Template<T> Template, int Weight)> choice, Node parent) where T : Node
    {
        var drawn = Game.Current.Random.Next(choice.Sum(each => each.Weight));
        return Take(choice.First(each => (drawn -= each.Weight) < 0).Template, parent);
    }

    /// <summary>Takes a copy back and out of the tree; one that was not handed out here is destroyed. Twice is no more than once.</summary>
    public void GiveBack(Node copy)
    {
        if (copy.Template is not { } template)
        {
            copy.Destroy();
            return;
        }
        if (!free.TryGetValue(template, out var copies)) free.Add(template, copies = []);
        if (copies.Contains(copy)) return;
        copy.KillTweens();
        copy.Leave();
        copies.Push(copy);
    }
}
