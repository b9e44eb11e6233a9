using Trillium.Board;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>One game on a <see cref="PaperBoard"/>: the rules without pictures, fast enough to tune levels with.</summary>
sealed class PaperGame : ITable
{
    const int IceStages = 3;

    static readonly TileData[] allKinds = [.. Enumerable.Range(0, 100).Select(index => new TileData(index, "", "", 0))];

    readonly PaperBoard board;
    readonly int[] kinds;
    readonly int[] covering;
    readonly int[] docked;
    readonly bool[] isTaken;

    /// <summary>Crates are shut while above 0; ice melts by one with each tile taken.</summary>
    readonly int[] locks;

    readonly List<int> free = [];
    int left;

    public PaperGame(PaperBoard board, int kinds, Random random)
    {
        this.board = board;
        this.kinds = new int[board.Tiles.Length];
        foreach (var tile in TileDealer.Deal(board.Level, allKinds[..kinds], random).Tiles)
            this.kinds[board.NumberOf(tile.ElementPosition)] = tile.TileData.Index;
        covering = [.. board.Tiles.Select(tile => tile.CoveredBy.Count)];
        locks = [.. board.Tiles.Select(tile => tile.Effect switch
        {
            TileEffectType.Ice => IceStages,
            TileEffectType.Crate when tile.Beside.Count > 0 => 1,
            _ => 0,
        })];
        docked = new int[kinds];
        isTaken = new bool[board.Tiles.Length];
        left = board.Tiles.Length;
        FindFree();
    }

    public bool IsWon => left == 0 && InDock == 0;

    public bool IsLost => InDock >= DockSize;

    public IReadOnlyList<int> Free => free;

    public int InDock { get; private set; }

    public int DockSize => 7;

    public int? KindOf(int tile) => board.Tiles[tile].Effect == TileEffectType.Unknown ? null : kinds[tile];

    public int CountInDock(int kind) => docked[kind];

    public int Uncovers(int tile)
    {
        var count = 0;
        foreach (var lower in board.Tiles[tile].Covers)
            if (covering[lower] == 1) count++;
        return count;
    }

    public int? PartnerOf(int tile) => board.Tiles[tile].Partner;

    public void Tap(int tile)
    {
        Take(tile);
        if (PartnerOf(tile) is { } partner) Take(partner);
        FindFree();
    }

    void Take(int tile)
    {
        foreach (var neighbour in board.Tiles[tile].Beside)
            if (board.Tiles[neighbour].Effect == TileEffectType.Crate && covering[neighbour] == 0) locks[neighbour] = 0;
        for (var other = 0; other < locks.Length; other++)
            if (locks[other] > 0 && covering[other] == 0 && board.Tiles[other].Effect == TileEffectType.Ice) locks[other]--;

        isTaken[tile] = true;
        left--;
        foreach (var lower in board.Tiles[tile].Covers) covering[lower]--;
        var kind = kinds[tile];
        InDock++;
        if (++docked[kind] < 3) return;
        docked[kind] = 0;
        InDock -= 3;
    }

    void FindFree()
    {
        free.Clear();
        for (var tile = 0; tile < isTaken.Length; tile++)
            if (IsUncovered(tile) && locks[tile] == 0 && (PartnerOf(tile) is not { } partner || IsUncovered(partner))) free.Add(tile);
        if (free.Count > 0 || left == 0) return;
        for (var tile = 0; tile < isTaken.Length; tile++)
            if (IsUncovered(tile) && locks[tile] > 0)
            {
                locks[tile] = 0;
                free.Add(tile);
            }
    }

    bool IsUncovered(int tile) => !isTaken[tile] && covering[tile] == 0;
}
