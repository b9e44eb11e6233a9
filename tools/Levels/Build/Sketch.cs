using System.Numerics;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>A level on paper: its tiles layer by layer from the ground up, before they are put on the grids of the level file.</summary>
sealed class Sketch
{
    /// <summary>Ground grid of every level. Half layers are one cell smaller and lie half a cell inwards.</summary>
    const int Side = 10;

    public List<Dictionary<Spot, CellData>> Layers { get; } = [];

    public int AmountOfTiles => Layers.Sum(layer => layer.Values.Sum(cell => cell.AmountOfTiles));

    public void Add(IEnumerable<Spot> layer) => Layers.Add(layer.ToDictionary(spot => spot, _ => new CellData(true)));

    public bool IsCovered(int layer, Spot spot) => Layers.Skip(layer + 1).Any(upper => upper.Keys.Any(spot.Overlaps));

    /// <summary>Takes away the fewest uncovered tiles that leave whole triples, mirrored pairs together, so that the board keeps its
    /// symmetry.</summary>
    public void LeaveWholeTriples(Paper paper)
    {
        while (AmountOfTiles % 3 is > 0 and var surplus)
        {
            var groups =
                from layer in Enumerable.Range(0, Layers.Count).Reverse()
                from spot in Layers[layer].Keys
                where Layers[layer][spot].Effect == TileEffectType.None && !IsCovered(layer, spot)
                let mirrored = paper.Mirrored(spot)
                let isPair = mirrored != spot && Layers[layer].GetValueOrDefault(mirrored) == Layers[layer][spot]
                orderby isPair == (surplus == 2) descending, layer descending, spot.Y descending, paper.FromAxis(spot) descending, spot.X
                select (Layer: layer, Spots: isPair ? [spot, mirrored] : (Spot[])[spot]);
            var (from, spots) = groups.First();
            foreach (var spot in spots) Layers[from].Remove(spot);
        }
    }

    /// <summary>The drawing's corner goes to cell 1, 1 of the ground, which leaves room for half steps to all sides.</summary>
    public LevelData ToLevel(int kinds)
    {
        var spots = Layers.SelectMany(layer => layer.Keys).ToList();
        var corner = new Spot(spots.Min(spot => spot.X) - 2, spots.Min(spot => spot.Y) - 2);
        var layers = Enumerable.Range(0, Math.Max(2, Layers.Count))
            .Select(height => ToLayer(height < Layers.Count ? Layers[height] : [], corner, height % 2))
            .Reverse();
        return new() { BottomLayerWidth = Side, BottomLayerHeight = Side, ElementsPerLevel = kinds, Layers = [.. layers] };
    }

    static Layer ToLayer(Dictionary<Spot, CellData> tiles, Spot corner, int inset)
    {
        var cells = new CellData[Side - inset, Side - inset];
        foreach (var (spot, cell) in tiles)
        {
            var (x, y) = (spot.X - corner.X - inset, spot.Y - corner.Y - inset);
            cells[y / 2, x / 2] = cell with { Offset = new Vector2(x % 2, y % 2) / 2 };
        }
        return new([.. Enumerable.Range(0, Side - inset).Select(y =>
            new LayerRow([.. Enumerable.Range(0, Side - inset).Select(x => cells[y, x])]))]);
    }
}
