using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Puts obstacles on a sketch. Where the figure is mirrored, so are they.</summary>
sealed class Obstacles(Sketch sketch, Paper paper)
{
    /// <summary>Tiles that a chain ends on. They carry no obstacle of their own, and may not get one.</summary>
    readonly HashSet<(int Layer, Spot Spot)> chained = [];

    /// <summary>Two piles in a row of their own below the figure, each growing towards the middle. Nothing may lie on a pile.</summary>
    public void AddPiles(int amount)
    {
        var row = paper.Bottom - 3;
        sketch.Layers[0][new(paper.Left, row)] = new(true, TileEffectType.Stack, Direction.Right, amount);
        sketch.Layers[0][new(paper.Right - 2, row)] = new(true, TileEffectType.Stack, Direction.Left, amount);
    }

    /// <summary>Hides, freezes or shuts in about so many tiles.</summary>
    public void Cover(TileEffectType effect, int amount)
    {
        foreach (var (layer, spot) in Candidates())
        {
            if (amount <= 0) return;
            Spot[] pair = HasMirrored(layer, spot) ? [spot, paper.Mirrored(spot)] : [spot];
            if (!pair.All(each => IsPlain(layer, each)) || effect == TileEffectType.Crate && !HaveWaysIn(layer, pair)) continue;
            foreach (var each in pair) sketch.Layers[layer][each] = new(true, effect);
            amount -= pair.Length;
        }
    }

    /// <summary>Chains about so many pairs of neighbours, side by side or one above the other.</summary>
    public void Chain(int amount)
    {
        foreach (var (layer, spot) in Candidates())
        {
            if (amount <= 0) return;
            var (x, y, direction) = spot.Y / 2 % 2 == 0 ? (2, 0, Direction.Right) : (0, 2, Direction.Up);
            var mirrored = paper.Mirrored(spot.Moved(x, 0));
            Spot[] starts = mirrored != spot && HasMirrored(layer, spot) ? [spot, mirrored] : [spot];
            Spot[] links = [.. starts, .. starts.Select(start => start.Moved(x, y))];
            if (links.Distinct().Count() != links.Length || !links.All(each => IsPlain(layer, each))) continue;
            foreach (var start in starts)
            {
                sketch.Layers[layer][start] = new(true, TileEffectType.Link, direction);
                chained.Add((layer, start.Moved(x, y)));
                amount--;
            }
        }
    }

    bool IsPlain(int layer, Spot spot) =>
        sketch.Layers[layer].TryGetValue(spot, out var cell) && cell.Effect == TileEffectType.None && !chained.Contains((layer, spot));

    bool HasMirrored(int layer, Spot spot) => paper.Mirrored(spot) != spot && sketch.Layers[layer].ContainsKey(paper.Mirrored(spot));

    /// <summary>A crate opens when a tile beside it is taken, so it needs plain neighbours and no other crate.</summary>
    bool HaveWaysIn(int layer, Spot[] crates) => crates.All(crate =>
    {
        Spot[] beside = [crate.Moved(2, 0), crate.Moved(-2, 0), crate.Moved(0, 2), crate.Moved(0, -2)];
        return beside.Count(each => IsPlain(layer, each)) >= 2
            && !beside.Any(each => crates.Contains(each) || sketch.Layers[layer].GetValueOrDefault(each).Effect == TileEffectType.Crate);
    });

    /// <summary>All tiles in a mixed order that is always the same; those on which nothing lies come first.</summary>
    List<(int Layer, Spot Spot)> Candidates()
    {
        var spots = sketch.Layers.Index().SelectMany(layer => layer.Item.Keys.Select(spot => (Layer: layer.Index, Spot: spot))).ToArray();
        new Random(spots.Length).Shuffle(spots);
        return [.. spots.OrderBy(each => sketch.IsCovered(each.Layer, each.Spot))];
    }
}
