using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Adds obstacles to a draft, symmetrically where possible.</summary>
sealed class Obstacles(LevelDraft draft, FigureShape shape)
{
    /// <summary>Maximum number of tiles under an uncovered tile with a hidden picture. Cautious players take such tiles last, and cannot reach the
    /// tiles below until then.</summary>
    const int MaxUnderHidden = 5;

    /// <summary>The second tiles of chains, which must not get an obstacle of their own.</summary>
    readonly HashSet<(int Layer, Spot Spot)> chainEnds = [];

    /// <summary>Adds two stacks outside the figure, because no tile may lie on a stack.</summary>
    public void AddTwoStacks(int extraTilesPerStack)
    {
        if (IsNarrow(shape))
        {
            AddStack(shape.Left - 3, shape.Bottom, Direction.Up);
            AddStack(shape.Right + 1, shape.Bottom, Direction.Up);
            return;
        }
        var row = draft.AmountOfTiles % 2 == 0 ? shape.Bottom - 3 : shape.Top + 1;
        AddStack(shape.Left, row, Direction.Right);
        AddStack(shape.Right - 2, row, Direction.Left);

        void AddStack(int x, int y, Direction direction) =>
            draft.Layers[0][new(x, y)] = new(true, TileEffectType.Stack, direction, extraTilesPerStack);
    }

    public static bool HasRoomForStacks(FigureShape shape) => shape.Top - shape.Bottom <= (IsNarrow(shape) ? 16 : 14);

    static bool IsNarrow(FigureShape shape) => shape.Right - shape.Left <= 12;

    /// <summary>Adds ice or crates to about this number of tiles.</summary>
    public void Add(TileEffectType effect, int amount) => Add(effect, amount, FindCandidates());

    /// <summary>Hides the pictures of up to this number of uncovered tiles, beginning with those that cover the fewest others.</summary>
    public void HidePictures(int amount) => Add(TileEffectType.Unknown, amount, [.. FindCandidates().Where(CanBeHidden).OrderBy(CountTilesBelow)]);

    /// <summary>Hides the pictures of up to this number of covered tiles.</summary>
    public void HideBuriedPictures(int amount) => Add(TileEffectType.Unknown, amount, FindBuried());

    /// <summary>Chains about this number of adjacent pairs.</summary>
    public void Chain(int amount) => Chain(amount, FindCandidates());

    /// <summary>Chains about this number of pairs that contain a covered tile.</summary>
    public void ChainBuried(int amount) => Chain(amount, FindBuried());

    void Chain(int amount, List<(int Layer, Spot Spot)> candidates)
    {
        foreach (var (layer, spot) in candidates)
        {
            if (amount <= 0) return;
            var (x, y, direction) = spot.Y / 2 % 2 == 0 && shape.GetAxisDistance(spot) > 0 ? (2, 0, Direction.Right) : (0, 2, Direction.Up);
            var mirrored = shape.Mirrored(spot.Moved(x, 0));
            Spot[] starts = mirrored != spot && HasMirrorTile(layer, spot) ? [spot, mirrored] : [spot];
            Spot[] chainedSpots = [.. starts, .. starts.Select(start => start.Moved(x, y))];
            if (chainedSpots.Distinct().Count() != chainedSpots.Length || !chainedSpots.All(each => IsPlain(layer, each))) continue;
            foreach (var start in starts)
            {
                draft.Layers[layer][start] = new(true, TileEffectType.Link, direction);
                chainEnds.Add((layer, start.Moved(x, y)));
                amount--;
            }
        }
    }

    void Add(TileEffectType effect, int amount, List<(int Layer, Spot Spot)> candidates)
    {
        foreach (var (layer, spot) in candidates)
        {
            if (amount <= 0) return;
            Spot[] spots = HasMirrorTile(layer, spot) ? [spot, shape.Mirrored(spot)] : [spot];
            if (!spots.All(each => IsPlain(layer, each)) || effect == TileEffectType.Crate && !CanBeOpened(layer, spots)) continue;
            // Do not hide more pictures than requested, because hidden pictures make the result depend on luck.
            if (effect == TileEffectType.Unknown && spots.Length > amount) continue;
            foreach (var each in spots) draft.Layers[layer][each] = new(true, effect);
            amount -= spots.Length;
        }
    }

    bool IsPlain(int layer, Spot spot) =>
        draft.Layers[layer].TryGetValue(spot, out var cell) && cell.Effect == TileEffectType.None && !chainEnds.Contains((layer, spot));

    bool HasMirrorTile(int layer, Spot spot) => shape.Mirrored(spot) != spot && draft.Layers[layer].ContainsKey(shape.Mirrored(spot));

    /// <summary>Whether each crate has at least two plain tiles and no other crate beside it. Taking a tile beside an uncovered crate opens the
    /// crate.</summary>
    bool CanBeOpened(int layer, Spot[] crates) => crates.All(crate =>
    {
        Spot[] beside = [crate.Moved(2, 0), crate.Moved(-2, 0), crate.Moved(0, 2), crate.Moved(0, -2)];
        return beside.Count(each => IsPlain(layer, each)) >= 2
            && !beside.Any(each => crates.Contains(each) || draft.Layers[layer].GetValueOrDefault(each).Effect == TileEffectType.Crate);
    });

    /// <summary>Returns the tiles that lie under others, the lowest and the most central ones first.</summary>
    List<(int Layer, Spot Spot)> FindBuried() =>
    [
        .. from layer in Enumerable.Range(0, draft.Layers.Count)
           from spot in draft.Layers[layer].Keys
           where draft.IsCovered(layer, spot)
           orderby layer, shape.GetAxisDistance(spot), Math.Abs(2 * spot.Y + 2 - shape.Top - shape.Bottom), spot.X
           select (layer, spot),
    ];

    bool CanBeHidden((int Layer, Spot Spot) tile) => !draft.IsCovered(tile.Layer, tile.Spot) && CountTilesBelow(tile) <= MaxUnderHidden;

    int CountTilesBelow((int Layer, Spot Spot) tile) => draft.Layers.Take(tile.Layer).Sum(lower => lower.Keys.Count(tile.Spot.Overlaps));

    /// <summary>Returns all tiles, uncovered ones first, then by distance from a point of the figure, so that the obstacles form a group.</summary>
    List<(int Layer, Spot Spot)> FindCandidates()
    {
        var spots = draft.Layers.Index().SelectMany(layer => layer.Item.Keys.Select(spot => (Layer: layer.Index, Spot: spot))).ToList();
        var focusY = new Random(spots.Count).Next(shape.Bottom, shape.Top);
        return [.. spots.OrderBy(each => draft.IsCovered(each.Layer, each.Spot))
            .ThenBy(each => 2 * shape.GetAxisDistance(each.Spot) + Math.Abs(each.Spot.Y - focusY)).ThenBy(each => each.Spot.X)];
    }
}
