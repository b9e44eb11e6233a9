using Trillium.Levels;

namespace Trillium.Tools.Levels;

/// <summary>Puts obstacles on a sketch, mirrored where the figure is.</summary>
static class Obstacles
{
    /// <summary>Chains come last, for their second tiles look plain.</summary>
    public static void Place(Sketch sketch, Paper paper, TileEffectType effect, int amount)
    {
        if (effect == TileEffectType.Link) Chain(sketch, paper, amount);
        else if (effect != TileEffectType.Stack) Cover(sketch, paper, effect, amount);
    }

    /// <summary>Two piles in a row of their own below the figure, each growing towards the middle. Nothing may lie on a pile.</summary>
    public static void AddPiles(Sketch sketch, Paper paper, int amount)
    {
        var row = paper.Bottom - 3;
        sketch.Layers[0][new(paper.Left, row)] = new(true, TileEffectType.Stack, Direction.Right, amount);
        sketch.Layers[0][new(paper.Right - 2, row)] = new(true, TileEffectType.Stack, Direction.Left, amount);
    }

    static void Cover(Sketch sketch, Paper paper, TileEffectType effect, int amount)
    {
        foreach (var (layer, spot) in Spread(sketch, (layer, spot) => effect != TileEffectType.Crate || HasWayIn(sketch.Layers[layer], spot)))
        {
            if (amount <= 0) return;
            var tiles = sketch.Layers[layer];
            foreach (var each in (Spot[])[spot, paper.Mirrored(spot)])
            {
                if (!IsPlain(tiles, each) || effect == TileEffectType.Crate && !HasWayIn(tiles, each)) continue;
                tiles[each] = new(true, effect);
                amount--;
            }
        }
    }

    static void Chain(Sketch sketch, Paper paper, int amount)
    {
        var second = new HashSet<(int, Spot)>();
        foreach (var (layer, spot) in Spread(sketch, (_, _) => true))
        {
            var (x, y, direction) = spot.Y / 2 % 2 == 0 ? (2, 0, Direction.Right) : (0, 2, Direction.Up);
            foreach (var start in (Spot[])[spot, paper.Mirrored(spot.Moved(x, 0))])
            {
                if (amount <= 0 || !IsFree(start) || !IsFree(start.Moved(x, y))) continue;
                sketch.Layers[layer][start] = new(true, TileEffectType.Link, direction);
                second.Add((layer, start.Moved(x, y)));
                amount--;
            }

            bool IsFree(Spot each) => IsPlain(sketch.Layers[layer], each) && !second.Contains((layer, each));
        }
    }

    static bool IsPlain(Dictionary<Spot, CellData> tiles, Spot spot) => tiles.TryGetValue(spot, out var cell) && cell.Effect == TileEffectType.None;

    /// <summary>A crate opens when a tile beside it is taken, so it needs plain neighbours and no other crate.</summary>
    static bool HasWayIn(Dictionary<Spot, CellData> tiles, Spot spot)
    {
        Spot[] beside = [spot.Moved(2, 0), spot.Moved(-2, 0), spot.Moved(0, 2), spot.Moved(0, -2)];
        return beside.Count(each => IsPlain(tiles, each)) >= 2 && !beside.Any(each => tiles.GetValueOrDefault(each).Effect == TileEffectType.Crate);
    }

    /// <summary>The plain tiles that may be chosen, in an order that mixes the board well and is always the same.</summary>
    static List<(int Layer, Spot Spot)> Spread(Sketch sketch, Func<int, Spot, bool> isFit)
    {
        var spots =
            from layer in Enumerable.Range(0, sketch.Layers.Count)
            from spot in sketch.Layers[layer].Keys
            where IsPlain(sketch.Layers[layer], spot) && isFit(layer, spot)
            let covering = sketch.Layers.Skip(layer + 1).Sum(upper => upper.Keys.Count(spot.Overlaps))
            orderby Math.Min(covering, 2), layer, spot.Y, spot.X
            select (layer, spot);
        var list = spots.ToArray();
        var open = list.Count(each => !sketch.IsCovered(each.layer, each.spot));
        var random = new Random(list.Length);
        random.Shuffle(list.AsSpan(0, open));
        random.Shuffle(list.AsSpan(open));
        return [.. list];
    }
}
