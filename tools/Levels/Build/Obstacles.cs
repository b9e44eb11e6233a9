using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Puts obstacles on a draft. Where the figure is mirrored, so are they.</summary>
sealed class Obstacles(LevelDraft draft, FigureShape shape)
{
    /// <summary>Whoever opens hidden tiles last has so much of the board under a lid until then.</summary>
    const int MostUnderHidden = 5;

    /// <summary>Tiles that a chain ends on. They carry no obstacle of their own, and may not get one.</summary>
    readonly HashSet<(int Layer, Spot Spot)> chained = [];

    /// <summary>Two piles in corners of the board, for nothing may lie on them: below the figure or above it, where they grow towards the middle,
    /// and beside a slim one, where they grow upwards.</summary>
    public void AddPiles(int amount)
    {
        if (IsSlim(shape))
        {
            AddPile(shape.Left - 3, shape.Bottom, Direction.Up);
            AddPile(shape.Right + 1, shape.Bottom, Direction.Up);
            return;
        }
        var row = draft.AmountOfTiles % 2 == 0 ? shape.Bottom - 3 : shape.Top + 1;
        AddPile(shape.Left, row, Direction.Right);
        AddPile(shape.Right - 2, row, Direction.Left);

        void AddPile(int x, int y, Direction side) => draft.Layers[0][new(x, y)] = new(true, TileEffectType.Stack, side, amount);
    }

    public static bool HasRoomForPiles(FigureShape shape) => shape.Top - shape.Bottom <= (IsSlim(shape) ? 16 : 14);

    static bool IsSlim(FigureShape shape) => shape.Right - shape.Left <= 12;

    /// <summary>Freezes or shuts in about so many tiles.</summary>
    public void Cover(TileEffectType effect, int amount) => Cover(effect, amount, Candidates());

    /// <summary>Hides at most so many open tiles, those under which the fewest lie.</summary>
    public void Hide(int amount) => Cover(TileEffectType.Unknown, amount, [.. Candidates().Where(IsLight).OrderBy(AmountUnder)]);

    /// <summary>Hides about so many tiles that lie under others.</summary>
    public void Bury(int amount) => Cover(TileEffectType.Unknown, amount, Buried());

    /// <summary>Chains about so many pairs of neighbours, side by side or one above the other.</summary>
    public void Chain(int amount) => Chain(amount, Candidates());

    /// <summary>Chains about so many pairs that lie under others.</summary>
    public void ChainBelow(int amount) => Chain(amount, Buried());

    void Chain(int amount, List<(int Layer, Spot Spot)> candidates)
    {
        foreach (var (layer, spot) in candidates)
        {
            if (amount <= 0) return;
            var (x, y, direction) = spot.Y / 2 % 2 == 0 && shape.FromAxis(spot) > 0 ? (2, 0, Direction.Right) : (0, 2, Direction.Up);
            var mirrored = shape.Mirrored(spot.Moved(x, 0));
            Spot[] starts = mirrored != spot && HasMirrored(layer, spot) ? [spot, mirrored] : [spot];
            Spot[] links = [.. starts, .. starts.Select(start => start.Moved(x, y))];
            if (links.Distinct().Count() != links.Length || !links.All(each => IsPlain(layer, each))) continue;
            foreach (var start in starts)
            {
                draft.Layers[layer][start] = new(true, TileEffectType.Link, direction);
                chained.Add((layer, start.Moved(x, y)));
                amount--;
            }
        }
    }

    void Cover(TileEffectType effect, int amount, List<(int Layer, Spot Spot)> candidates)
    {
        foreach (var (layer, spot) in candidates)
        {
            if (amount <= 0) return;
            Spot[] pair = HasMirrored(layer, spot) ? [spot, shape.Mirrored(spot)] : [spot];
            if (!pair.All(each => IsPlain(layer, each)) || effect == TileEffectType.Crate && !HaveWaysIn(layer, pair)) continue;
            // With hidden tiles luck begins, so that there is never one too many.
            if (effect == TileEffectType.Unknown && pair.Length > amount) continue;
            foreach (var each in pair) draft.Layers[layer][each] = new(true, effect);
            amount -= pair.Length;
        }
    }

    bool IsPlain(int layer, Spot spot) =>
        draft.Layers[layer].TryGetValue(spot, out var cell) && cell.Effect == TileEffectType.None && !chained.Contains((layer, spot));

    bool HasMirrored(int layer, Spot spot) => shape.Mirrored(spot) != spot && draft.Layers[layer].ContainsKey(shape.Mirrored(spot));

    /// <summary>A crate opens when a tile beside it is taken, so it needs plain neighbours and no other crate.</summary>
    bool HaveWaysIn(int layer, Spot[] crates) => crates.All(crate =>
    {
        Spot[] beside = [crate.Moved(2, 0), crate.Moved(-2, 0), crate.Moved(0, 2), crate.Moved(0, -2)];
        return beside.Count(each => IsPlain(layer, each)) >= 2
            && !beside.Any(each => crates.Contains(each) || draft.Layers[layer].GetValueOrDefault(each).Effect == TileEffectType.Crate);
    });

    /// <summary>Tiles that lie under others, the lowest and the middle ones first.</summary>
    List<(int Layer, Spot Spot)> Buried() =>
    [
        .. from layer in Enumerable.Range(0, draft.Layers.Count)
           from spot in draft.Layers[layer].Keys
           where draft.IsCovered(layer, spot)
           orderby layer, shape.FromAxis(spot), Math.Abs(2 * spot.Y + 2 - shape.Top - shape.Bottom), spot.X
           select (layer, spot),
    ];

    bool IsLight((int Layer, Spot Spot) tile) => !draft.IsCovered(tile.Layer, tile.Spot) && AmountUnder(tile) <= MostUnderHidden;

    int AmountUnder((int Layer, Spot Spot) tile) => draft.Layers.Take(tile.Layer).Sum(lower => lower.Keys.Count(tile.Spot.Overlaps));

    /// <summary>All tiles, those on which nothing lies first, and side by side as they lie around some point of the figure: obstacles
    /// should look placed, not strewn.</summary>
    List<(int Layer, Spot Spot)> Candidates()
    {
        var spots = draft.Layers.Index().SelectMany(layer => layer.Item.Keys.Select(spot => (Layer: layer.Index, Spot: spot))).ToList();
        var focus = new Random(spots.Count).Next(shape.Bottom, shape.Top);
        return [.. spots.OrderBy(each => draft.IsCovered(each.Layer, each.Spot))
            .ThenBy(each => 2 * shape.FromAxis(each.Spot) + Math.Abs(each.Spot.Y - focus)).ThenBy(each => each.Spot.X)];
    }
}
