using Trillium.Board;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Simulates a game on a <see cref="BoardLayout"/>. Applies the rules without graphics or time, which is fast enough to tune levels. Tiles
/// are numbered as in the layout.</summary>
sealed class SimulatedGame
{
    public const int DockSize = Kit.DockSize.Default;

    const int IceStages = 3;

    /// <summary>The kind of a tile whose picture cannot be seen.</summary>
    const int UnknownKind = -1;

    static readonly TileData[] allKinds = [.. Enumerable.Range(0, 200).Select(index => new TileData(index, "", "", 0))];

    readonly int[] kinds;
    readonly int[] coverCounts;
    readonly int[] dockedByKind;
    readonly bool[] isTaken;

    /// <summary>Above 0 while a crate is closed or a tile is frozen. Ice decreases by one with each tile taken.</summary>
    readonly int[] locks;

    readonly List<int> free = [];
    readonly bool isForecast;
    int remainingTiles;

    SimulatedGame(BoardLayout layout, int amountOfKinds, bool isForecast)
    {
        this.isForecast = isForecast;
        Layout = layout;
        kinds = new int[layout.Tiles.Length];
        coverCounts = new int[kinds.Length];
        locks = new int[kinds.Length];
        isTaken = new bool[kinds.Length];
        dockedByKind = new int[amountOfKinds];
    }

    /// <summary>Creates a game with these tiles. Their kinds are numbered from 0.</summary>
    public SimulatedGame(BoardLayout layout, int amountOfKinds, PreloadedLevelData dealt) : this(layout, amountOfKinds, isForecast: false)
    {
        foreach (var tile in dealt.Tiles) kinds[layout.GetIndex(tile.ElementPosition)] = tile.TileData.Index;
        for (var i = 0; i < kinds.Length; i++)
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
        remainingTiles = kinds.Length;
        FindFree();
    }

    public static SimulatedGame Deal(BoardLayout layout, int amountOfKinds, Random random) =>
        new(layout, amountOfKinds, TileDealer.Deal(layout.Level, allKinds[..amountOfKinds], random));

    /// <summary>Raised before a tile is tapped.</summary>
    public event Action<int>? Tapping;

    public BoardLayout Layout { get; }

    /// <summary>Number of kinds, which are numbered from 0.</summary>
    public int AmountOfKinds => dockedByKind.Length;

    public bool IsWon => remainingTiles == 0 && InDock == 0;

    public bool IsLost => InDock >= DockSize;

    /// <summary>The tiles that may be tapped now.</summary>
    public IReadOnlyList<int> Free => free;

    /// <summary>Tiles in the dock that are not part of a complete triple.</summary>
    public int InDock { get; private set; }

    /// <summary>The share of the tiles that has left the board.</summary>
    public double Progress => 1 - (double)remainingTiles / kinds.Length;

    /// <summary>Returns the tile's kind; null while too little of its picture is visible.</summary>
    public int? GetKind(int tile) => kinds[tile] != UnknownKind && (isForecast || IsRecognizable(tile)) ? kinds[tile] : null;

    public int CountInDock(int kind) => dockedByKind[kind];

    /// <summary>Returns the number of tiles that only this one still covers.</summary>
    public int CountUncoveredBy(int tile)
    {
        var count = 0;
        foreach (var lower in Layout.Tiles[tile].Covers)
            if (coverCounts[lower] == 1) count++;
        return count;
    }

    /// <summary>The tile chained to this one, which goes to the dock with it.</summary>
    public int? GetPartner(int tile) => Layout.Tiles[tile].Partner;

    public void Tap(int tile)
    {
        Tapping?.Invoke(tile);
        Take(tile);
        if (GetPartner(tile) is { } partner) Take(partner);
        FindFree();
    }

    /// <summary>Returns a copy in which a player can plan ahead. Tiles whose pictures the player cannot see match no others there.</summary>
    public SimulatedGame CreateForecast()
    {
        var forecast = new SimulatedGame(Layout, dockedByKind.Length, isForecast: true);
        forecast.CopyFrom(this);
        for (var tile = 0; tile < kinds.Length; tile++)
            if (!isTaken[tile] && !IsRecognizable(tile)) forecast.kinds[tile] = UnknownKind;
        return forecast;
    }

    /// <summary>Copies the state of another game on the same layout.</summary>
    public void CopyFrom(SimulatedGame other)
    {
        other.kinds.CopyTo(kinds, 0);
        other.coverCounts.CopyTo(coverCounts, 0);
        other.locks.CopyTo(locks, 0);
        other.isTaken.CopyTo(isTaken, 0);
        other.dockedByKind.CopyTo(dockedByKind, 0);
        free.Clear();
        free.AddRange(other.free);
        remainingTiles = other.remainingTiles;
        InDock = other.InDock;
    }

    void Take(int tile)
    {
        foreach (var neighbour in Layout.Tiles[tile].Neighbours)
            if (Layout.Tiles[neighbour].Effect == TileEffectType.Crate && coverCounts[neighbour] == 0) locks[neighbour] = 0;
        foreach (var frozen in Layout.Frozen)
            if (locks[frozen] > 0 && coverCounts[frozen] == 0) locks[frozen]--;

        isTaken[tile] = true;
        remainingTiles--;
        foreach (var lower in Layout.Tiles[tile].Covers) coverCounts[lower]--;
        InDock++;
        var kind = kinds[tile];
        if (kind == UnknownKind || ++dockedByKind[kind] < 3) return;
        dockedByKind[kind] = 0;
        InDock -= 3;
    }

    void FindFree()
    {
        free.Clear();
        for (var tile = 0; tile < isTaken.Length; tile++)
            if (IsUncovered(tile) && locks[tile] == 0 && (GetPartner(tile) is not { } partner || IsUncovered(partner))) free.Add(tile);
        if (free.Count > 0 || remainingTiles == 0) return;
        for (var tile = 0; tile < isTaken.Length; tile++)
            if (IsUncovered(tile) && locks[tile] > 0)
            {
                locks[tile] = 0;
                free.Add(tile);
            }
    }

    bool IsUncovered(int tile) => !isTaken[tile] && coverCounts[tile] == 0;

    /// <summary>Whether the tile's picture can be recognized: half of it is enough. In a stack only the top tile is visible, in a closed crate
    /// none.</summary>
    bool IsRecognizable(int tile) => Layout.Tiles[tile].Effect switch
    {
        TileEffectType.Unknown => false,
        TileEffectType.Stack => coverCounts[tile] == 0,
        TileEffectType.Crate when locks[tile] > 0 => false,
        _ => coverCounts[tile] == 0 || Layout.Tiles[tile].QuartersCoveredBy.Count(AreAllTaken) >= 2,
    };

    bool AreAllTaken(int[] above)
    {
        foreach (var tile in above)
            if (!isTaken[tile]) return false;
        return true;
    }
}
