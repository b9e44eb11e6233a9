namespace Trillium.Tools.Autoplay;

/// <summary>
/// Hands out the kinds as the game does: in triples, the first tile of each on the highest layer that still has room,
/// the other two on that layer or one or two below it, the nearer the likelier.
/// </summary>
static class Deal
{
    /// <summary>The kind of each tile of the board.</summary>
    public static int[] Kinds(PaperBoard board, int kinds, Random random)
    {
        var dealt = new int[board.Tiles.Length];
        var open = board.Layers.Select(layer => layer.ToList()).ToArray();
        foreach (var kind in Triples(dealt.Length / 3, kinds, random))
        {
            var top = Array.FindIndex(open, layer => layer.Count > 0);
            Place(kind, top);
            Place(kind, Near(top));
            Place(kind, Near(top));
        }
        return dealt;

        void Place(int kind, int layer)
        {
            var index = random.Next(open[layer].Count);
            dealt[open[layer][index]] = kind;
            open[layer].RemoveAt(index);
        }

        int Near(int top)
        {
            var draw = random.Next(Math.Max(1, Enumerable.Range(top, 3).Sum(Weight)));
            for (var layer = top; layer < top + 3; layer++)
                if ((draw -= Weight(layer)) < 0) return layer;
            return Array.FindIndex(open, layer => layer.Count > 0);

            int Weight(int layer) => layer < open.Length ? (top - layer + 3) * open[layer].Count : 0;
        }
    }

    /// <summary>One kind for each triple. Every kind comes at least once, and none much more often than another.</summary>
    static int[] Triples(int count, int kinds, Random random)
    {
        var names = Enumerable.Range(0, kinds).ToArray();
        random.Shuffle(names);
        var triples = new int[count];
        for (var i = 0; i < count; i++) triples[i] = names[i % kinds];
        random.Shuffle(triples);
        return triples;
    }
}
