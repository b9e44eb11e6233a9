namespace Trillium.Engine;

/// <summary>An object pool: reuses nodes created from templates, in the state in which they were returned.</summary>
public sealed class Pool
{
    readonly Dictionary<object, Stack<Node>> freeNodes = [];

    /// <summary>The pool of the current game.</summary>
    public static Pool I => Game.Current.Get(() => new Pool());

    public T Take<T>(Template<T> template, Node parent) where T : Node
    {
        Node? node = null;
        if (freeNodes.TryGetValue(template, out var nodes))
            while (nodes.TryPop(out node) && !node.IsAlive) { }
        node ??= template.Build();
        node.Template = template;
        node.Active = true;
        return parent.Add((T)node);
    }

    /// <summary>Takes a node of a random template. The probability is proportional to the weight.</summary>
    public T Take<T>(IReadOnlyList<(Template<T> Template, int Weight)> choice, Node parent) where T : Node
    {
        var remainingWeight = Game.Current.Random.Next(choice.Sum(choice => choice.Weight));
        return Take(choice.First(choice => (remainingWeight -= choice.Weight) < 0).Template, parent);
    }

    /// <summary>Removes a node from the tree and returns it to the pool. Destroys it if it does not come from a pool.</summary>
    public void Return(Node node)
    {
        if (node.Template is not { } template)
        {
            node.Destroy();
            return;
        }
        if (!freeNodes.TryGetValue(template, out var nodes)) freeNodes.Add(template, nodes = []);
        if (nodes.Contains(node)) return;
        node.KillTweens();
        node.RemoveFromParent();
        nodes.Push(node);
    }
}
