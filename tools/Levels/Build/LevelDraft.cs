using System.Numerics;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>A level that is being built, with its layers from the bottom to the top.</summary>
sealed class LevelDraft
{
    /// <summary>Size of the bottom layer's grid. Every second layer has one row and column less, and is shifted by half a cell.</summary>
    const int Side = 10;

    /// <summary>From the bottom to the top, unlike the layers of a level.</summary>
    public List<Dictionary<Spot, CellData>> Layers { get; } = [];

    public int AmountOfTiles => Layers.Sum(layer => layer.Values.Sum(cell => cell.AmountOfTiles));

    public void Add(IEnumerable<Spot> layer) => Layers.Add(layer.ToDictionary(spot => spot, _ => new CellData(true)));

    public bool IsCovered(int layer, Spot spot) => Layers.Skip(layer + 1).Any(upper => upper.Keys.Any(spot.Overlaps));

    bool IsFullyCovered(int layer, Spot spot)
    {
        var covered = Layers.Skip(layer + 1).SelectMany(upper => upper.Keys).Where(spot.Overlaps).SelectMany(upper => upper.Quarters).ToHashSet();
        return spot.Quarters.All(covered.Contains);
    }

    /// <summary>Removes tiles until their number is divisible by three. Keeps the board symmetric if possible.</summary>
    public void RemoveSurplus(FigureShape shape)
    {
        while (AmountOfTiles % 3 is > 0 and var surplus)
        {
            var groups =
                from layer in Enumerable.Range(0, Layers.Count).Reverse()
                from spot in Layers[layer].Keys
                let isFullyCovered = IsFullyCovered(layer, spot)
                where Layers[layer][spot].Effect == TileEffectType.None && (isFullyCovered || !IsCovered(layer, spot))
                let mirrored = shape.Mirrored(spot)
                let isPair = mirrored != spot && Layers[layer].GetValueOrDefault(mirrored) == Layers[layer][spot]
                orderby isPair == (surplus == 2) descending, isFullyCovered descending, layer descending,
                    spot.Y descending, shape.GetAxisDistance(spot) descending, spot.X
                select (Layer: layer, Spots: isPair ? [spot, mirrored] : (Spot[])[spot]);
            var (fromLayer, spots) = groups.First();
            foreach (var spot in spots) Layers[fromLayer].Remove(spot);
        }
    }

    /// <summary>Rotates the board by 90 degrees clockwise. It looks different, but plays the same.</summary>
    public void Rotate()
    {
        for (var layer = 0; layer < Layers.Count; layer++)
            Layers[layer] = Layers[layer].ToDictionary(tile => tile.Key.Rotated(), tile => RotateCell(tile.Value));

        static CellData RotateCell(CellData cell) =>
            cell.Effect is TileEffectType.Link or TileEffectType.Stack
                ? cell with { EffectDirection = (Direction)(((int)cell.EffectDirection + 1) % 4) } : cell;
    }

    /// <summary>Converts the draft to a level. The board begins at cell (1, 1), so that the shifted layers also fit into their grids.</summary>
    public LevelData ToLevel(int kindCount, string[] packs)
    {
        var spots = Layers.SelectMany(layer => layer.Keys).ToList();
        var corner = new Spot(spots.Min(spot => spot.X) - 2, spots.Min(spot => spot.Y) - 2);
        var layers = Enumerable.Range(0, Math.Max(2, Layers.Count))
            .Select(layerIndex => ToLayer(layerIndex < Layers.Count ? Layers[layerIndex] : [], corner, layerIndex % 2))
            .Reverse();
        return new() { BottomLayerWidth = Side, BottomLayerHeight = Side, ElementsPerLevel = kindCount, PackID = packs, Layers = [.. layers] };
    }

    static Layer ToLayer(Dictionary<Spot, CellData> tiles, Spot corner, int inset)
    {
        var cells = new CellData[Side - inset, Side - inset];
        foreach (var (spot, cell) in tiles)
        {
            var (x, y) = (spot.X - corner.X - inset, spot.Y - corner.Y - inset);
            cells[y / 2, x / 2] = cell with { Offset = new Vector2(x % 2, y % 2) / 2 };
        }
        return new([.. Enumerable.Range(0, Side - inset).Select(y => new LayerRow([.. Enumerable.Range(0, Side - inset).Select(x => cells[y, x])]))]);
    }
}
