using Trillium.Board;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>One game on a <see cref="BoardLayout"/>: the board's rules without pictures and without time, fast enough to tune levels with.
/// Tiles are numbered as in the layout.</summary>
sealed class SimulatedGame
{
    public const int DockSize = Kit.DockSize.Usual;

    const int IceStages = 3;

    /// <summary>The kind of a tile whose picture cannot be seen.</summary>
    const int Unseen = -1;

    static readonly TileData[] allKinds = [.. Enumerable.Range(0, 200).Select(index => new TileData(index, "", "", 0))];

    readonly int[] kinds;
    readonly int[] covering;
    readonly int[] docked;
    readonly bool[] isTaken;

    /// <summary>Crates are shut while above 0; ice melts by one with each tile taken.</summary>
    readonly int[] locks;

    readonly List<int> free = [];
    readonly bool isImagined;
    int left;

    SimulatedGame(BoardLayout layout, int amountOfKinds, bool isImagined)
    {
        this.isImagined = isImagined;
        Layout = layout;
        kinds = new int[layout.Tiles.Length];
        covering = new int[kinds.Length];
        locks = new int[kinds.Length];
        isTaken = new bool[kinds.Length];
        docked = new int[amountOfKinds];
    }

    /// <summary>A game with these tiles, whose kinds count from 0.</summary>
    public SimulatedGame(BoardLayout layout, int amountOfKinds, PreloadedLevelData dealt) : this(layout, amountOfKinds, isImagined: false)
    {
        foreach (var tile in dealt.Tiles) kinds[layout.NumberOf(tile.ElementPosition)] = tile.TileData.Index;
        for (var i = 0; i < kinds.Length; i++)
        {
            var tile = layout.Tiles[i];
            covering[i] = tile.CoveredBy.Count;
            locks[i] = tile.Effect switch
            {
                TileEffectType.Ice => IceStages,
                TileEffectType.Crate when tile.Beside.Count > 0 => 1,
                _ => 0,
            };
        }
        left = kinds.Length;
        FindFree();
    }

    public static SimulatedGame Deal(BoardLayout layout, int amountOfKinds, Random random) =>
        new(layout, amountOfKinds, TileDealer.Deal(layout.Level, allKinds[..amountOfKinds], random));

    /// <summary>A tile is about to be tapped.</summary>
    public event Action<int>? Tapping;

    public BoardLayout Layout { get; }

    /// <summary>Kinds count from 0.</summary>
    public int AmountOfKinds => docked.Length;

    public bool IsWon => left == 0 && InDock == 0;

    public bool IsLost => InDock >= DockSize;

    /// <summary>The tiles that may be tapped now.</summary>
    public IReadOnlyList<int> Free => free;

    /// <summary>Tiles in the dock that are not part of a complete triple.</summary>
    public int InDock { get; private set; }

    /// <summary>The share of the tiles that has left the board.</summary>
    public double Progress => 1 - (double)left / kinds.Length;

    /// <summary>The tile's kind, or nothing while too little of its picture can be seen.</summary>
    public int? KindOf(int tile) => kinds[tile] != Unseen && (isImagined || IsSeen(tile)) ? kinds[tile] : null;

    public int CountInDock(int kind) => docked[kind];

    /// <summary>How many tiles only this one still covers.</summary>
    public int Uncovers(int tile)
    {
        var count = 0;
        foreach (var lower in Layout.Tiles[tile].Covers)
            if (covering[lower] == 1) count++;
        return count;
    }

    /// <summary>The tile chained to this one, which goes to the dock with it.</summary>
    public int? PartnerOf(int tile) => Layout.Tiles[tile].Partner;

    public void Tap(int tile)
    {
        Tapping?.Invoke(tile);
        Take(tile);
        if (PartnerOf(tile) is { } partner) Take(partner);
        FindFree();
    }

    /// <summary>The game as its player knows it: one in which he can try what he has in mind. A tile whose picture he cannot see matches
    /// no other.</summary>
    public SimulatedGame Imagine()
    {
        var imagined = new SimulatedGame(Layout, docked.Length, isImagined: true);
        imagined.TakeOver(this);
        for (var tile = 0; tile < kinds.Length; tile++)
            if (!isTaken[tile] && !IsSeen(tile)) imagined.kinds[tile] = Unseen;
        return imagined;
    }

    /// <summary>Takes over where another game on the same layout stands.</summary>
    public void TakeOver(SimulatedGame other)
    {
        other.kinds.CopyTo(kinds, 0);
        other.covering.CopyTo(covering, 0);
        other.locks.CopyTo(locks, 0);
        other.isTaken.CopyTo(isTaken, 0);
        other.docked.CopyTo(docked, 0);
        free.Clear();
        free.AddRange(other.free);
        left = other.left;
        InDock = other.InDock;
    }

    void Take(int tile)
    {
        foreach (var neighbour in Layout.Tiles[tile].Beside)
            if (Layout.Tiles[neighbour].Effect == TileEffectType.Crate && covering[neighbour] == 0) locks[neighbour] = 0;
        foreach (var frozen in Layout.Frozen)
            if (locks[frozen] > 0 && covering[frozen] == 0) locks[frozen]--;

        isTaken[tile] = true;
        left--;
        foreach (var lower in Layout.Tiles[tile].Covers) covering[lower]--;
        InDock++;
        var kind = kinds[tile];
        if (kind == Unseen || ++docked[kind] < 3) return;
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

    /// <summary>Half a picture is enough to know it. Of a pile only the top one shows its own, and a crate shows none.</summary>
    bool IsSeen(int tile) => Layout.Tiles[tile].Effect switch
    {
        TileEffectType.Unknown => false,
        TileEffectType.Stack => covering[tile] == 0,
        TileEffectType.Crate when locks[tile] > 0 => false,
        _ => covering[tile] == 0 || Layout.Tiles[tile].QuartersCoveredBy.Count(IsOpen) >= 2,
    };

    bool IsOpen(int[] above)
    {
        foreach (var tile in above)
            if (!isTaken[tile]) return false;
        return true;
    }
}
