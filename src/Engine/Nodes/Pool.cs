namespace Trillium.Engine;

/// <summary>An object pool: reuses nodes created from templates, in the state in which they were returned.</summary>
public sealed class Pool
{
    readonly Dictionary<object, Stack<Node>> freeNodes = [];

    /// <summary>The pool of the current game.</summary>
    public static Pool I => Game.Current.Get(() => new Pool());

    public T Take<T>(Template<T> template, Node parent) where T : Node
    {
        Node? copy = null;
        if (freeNodes.TryGetValue(template, out var copies))
            while (copies.TryPop(out copy) && !copy.IsAlive) { }
        copy ??= template.Build();
        copy.Template = template;
        copy.Active = true;
        return parent.Add((T)copy);
    }

    /// <summary>Takes a copy of a random template. The probability is proportional to the weight.</summary>
    public T Take<T>(IReadOnlyList<(Template<T> Template, int Weight)> choice, Node parent) where T : Node
    {
        var remaining = Game.Current.Random.Next(choice.Sum(choice => choice.Weight));
        return Take(choice.First(choice => (remaining -= choice.Weight) < 0).Template, parent);
    }

    /// <summary>Removes a node from the tree and returns it to the pool. Destroys it if it does not come from a pool.</summary>
    public void Return(Node copy)
    {
        if (copy.Template is not { } template)
        {
            copy.Destroy();
            return;
        }
        if (!freeNodes.TryGetValue(template, out var copies)) freeNodes.Add(template, copies = []);
        if (copies.Contains(copy)) return;
        copy.KillTweens();
        copy.RemoveFromParent();
        copies.Push(copy);
    }
}
