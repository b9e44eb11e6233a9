using Trillium.Board;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>A game without graphics or time, which is fast enough to tune levels. Tiles are numbered as in the layout.</summary>
sealed class SimulatedGame
{
    public const int DockSize = Kit.DockSize.Default;

    const int IceStages = 3;

    /// <summary>In copies for planning: the kind of a tile whose picture the player cannot see.</summary>
    const int UnknownKind = -1;

    static readonly TileData[] placeholderKinds = [.. Enumerable.Range(0, 200).Select(index => new TileData(index, "", "", 0))];

    readonly int[] kindByTile;
    /// <summary>For each tile, the number of tiles that cover it.</summary>
    readonly int[] coverCounts;
    readonly int[] dockedCountByKind;
    readonly bool[] isTaken;

    /// <summary>For each tile: 1 while it is in a closed crate, the remaining stages of its ice, or 0 if nothing locks it.</summary>
    readonly int[] locks;

    readonly List<int> freeTiles = [];
    /// <summary>Whether this is a copy for planning, in which some kinds are unknown.</summary>
    readonly bool isForecast;
    int remainingTiles;

    SimulatedGame(BoardLayout layout, int amountOfKinds, bool isForecast)
    {
        this.isForecast = isForecast;
        Layout = layout;
        kindByTile = new int[layout.Tiles.Length];
        coverCounts = new int[kindByTile.Length];
        locks = new int[kindByTile.Length];
        isTaken = new bool[kindByTile.Length];
        dockedCountByKind = new int[amountOfKinds];
    }

    public SimulatedGame(BoardLayout layout, int amountOfKinds, PreloadedLevelData dealtTiles) : this(layout, amountOfKinds, isForecast: false)
    {
        foreach (var tile in dealtTiles.Tiles) kindByTile[layout.GetIndex(tile.ElementPosition)] = tile.TileData.Index;
        for (var i = 0; i < kindByTile.Length; i++)
        {
            var tile = layout.Tiles[i];
            coverCounts[i] = tile.CoveredBy.Count;
            locks[i] = tile.Effect switch
            {
                TileEffectType.Ice => IceStages,
                TileEffectType.Crate when tile.Neighbours.Count > 0 => 1,
                _ => 0,
            };
        }
        remainingTiles = kindByTile.Length;
        UpdateFreeTiles();
    }

    public static SimulatedGame Deal(BoardLayout layout, int amountOfKinds, Random random) =>
        new(layout, amountOfKinds, TileDealer.Deal(layout.Level, placeholderKinds[..amountOfKinds], random));

    /// <summary>Raised before a tile is tapped.</summary>
    public event Action<int>? Tapping;

    public BoardLayout Layout { get; }

    /// <summary>Number of kinds, which are numbered from 0.</summary>
    public int AmountOfKinds => dockedCountByKind.Length;

    public bool IsWon => remainingTiles == 0 && DockedCount == 0;

    public bool IsLost => DockedCount >= DockSize;

    /// <summary>The tiles that may be tapped now.</summary>
    public IReadOnlyList<int> FreeTiles => freeTiles;

    /// <summary>Number of tiles in the dock. Complete triples vanish at once.</summary>
    public int DockedCount { get; private set; }

    /// <summary>Share of the tiles that have left the board.</summary>
    public double Progress => 1 - (double)remainingTiles / kindByTile.Length;

    /// <summary>Returns the tile's kind; null if the player does not know it.</summary>
    public int? GetKind(int tile) => kindByTile[tile] != UnknownKind && (isForecast || IsRecognizable(tile)) ? kindByTile[tile] : null;

    public int CountInDock(int kind) => dockedCountByKind[kind];

    /// <summary>Returns the number of tiles that taking this one would uncover.</summary>
    public int CountUncoveredBy(int tile)
    {
        var count = 0;
        foreach (var coveredTile in Layout.Tiles[tile].Covers)
            if (coverCounts[coveredTile] == 1) count++;
        return count;
    }

    /// <summary>Returns the tile chained to this one, which goes to the dock with it; null for none.</summary>
    public int? GetPartner(int tile) => Layout.Tiles[tile].Partner;

    public void Tap(int tile)
    {
        Tapping?.Invoke(tile);
        Take(tile);
        if (GetPartner(tile) is { } partner) Take(partner);
        UpdateFreeTiles();
    }

    /// <summary>Returns a copy for planning ahead. Tiles whose pictures the player cannot see match no others there.</summary>
    public SimulatedGame CreateForecast()
    {
        var forecast = new SimulatedGame(Layout, dockedCountByKind.Length, isForecast: true);
        forecast.CopyFrom(this);
        for (var tile = 0; tile < kindByTile.Length; tile++)
            if (!isTaken[tile] && !IsRecognizable(tile)) forecast.kindByTile[tile] = UnknownKind;
        return forecast;
    }

    /// <summary>Copies the state of another game on the same layout.</summary>
    public void CopyFrom(SimulatedGame other)
    {
        other.kindByTile.CopyTo(kindByTile, 0);
        other.coverCounts.CopyTo(coverCounts, 0);
        other.locks.CopyTo(locks, 0);
        other.isTaken.CopyTo(isTaken, 0);
        other.dockedCountByKind.CopyTo(dockedCountByKind, 0);
        freeTiles.Clear();
        freeTiles.AddRange(other.freeTiles);
        remainingTiles = other.remainingTiles;
        DockedCount = other.DockedCount;
    }

    void Take(int tile)
    {
        foreach (var neighbour in Layout.Tiles[tile].Neighbours)
            if (Layout.Tiles[neighbour].Effect == TileEffectType.Crate && coverCounts[neighbour] == 0) locks[neighbour] = 0;
        foreach (var frozen in Layout.FrozenTiles)
            if (locks[frozen] > 0 && coverCounts[frozen] == 0) locks[frozen]--;

        isTaken[tile] = true;
        remainingTiles--;
        foreach (var coveredTile in Layout.Tiles[tile].Covers) coverCounts[coveredTile]--;
        DockedCount++;
        var kind = kindByTile[tile];
        if (kind == UnknownKind || ++dockedCountByKind[kind] < 3) return;
        dockedCountByKind[kind] = 0;
        DockedCount -= 3;
    }

    /// <summary>Updates which tiles can be tapped. As the real board does, opens uncovered crates without a neighbour, and all crates and ice of
    /// uncovered tiles if none can be tapped.</summary>
    void UpdateFreeTiles()
    {
        freeTiles.Clear();
        for (var tile = 0; tile < isTaken.Length; tile++)
        {
            if (locks[tile] > 0 && IsUncovered(tile) && Layout.Tiles[tile] is { Effect: TileEffectType.Crate, Neighbours: var neighbours }
                && neighbours.TrueForAll(neighbour => isTaken[neighbour])) locks[tile] = 0;
            if (IsUncovered(tile) && locks[tile] == 0 && (GetPartner(tile) is not { } partner || IsUncovered(partner))) freeTiles.Add(tile);
        }
        if (freeTiles.Count > 0 || remainingTiles == 0) return;
        for (var tile = 0; tile < isTaken.Length; tile++)
            if (IsUncovered(tile) && locks[tile] > 0)
            {
                locks[tile] = 0;
                freeTiles.Add(tile);
            }
    }

    bool IsUncovered(int tile) => !isTaken[tile] && coverCounts[tile] == 0;

    /// <summary>Whether enough of the tile's picture is visible to recognize it.</summary>
    bool IsRecognizable(int tile) => Layout.Tiles[tile].Effect switch
    {
        TileEffectType.Unknown => false,
        TileEffectType.Stack => coverCounts[tile] == 0,
        TileEffectType.Crate when locks[tile] > 0 => false,
        _ => coverCounts[tile] == 0 || Layout.Tiles[tile].QuartersCoveredBy.Count(AreAllTaken) >= 2,
    };

    bool AreAllTaken(int[] tiles)
    {
        foreach (var tile in tiles)
            if (!isTaken[tile]) return false;
        return true;
    }
}
