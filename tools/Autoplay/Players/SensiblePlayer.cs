namespace Trillium.Tools;

/// <summary>Plays carefully: notices all free tiles, and prefers triples that can be completed.</summary>
class SensiblePlayer(SimulatedGame game) : Player(game)
{
    /// <summary>Number of noticed tiles of each kind.</summary>
    readonly int[] noticedCountByKind = new int[game.AmountOfKinds];

    /// <summary>Value of taking a tile whose picture is hidden. Each tile that a tap uncovers has the value 2.</summary>
    protected virtual int HiddenTileValue => 20;

    protected override int Choose() => ChooseBest(Game.FreeTiles);

    /// <summary>Returns the best of the noticed tiles.</summary>
    protected int ChooseBest(IReadOnlyList<int> noticedTiles)
    {
        Array.Clear(noticedCountByKind);
        foreach (var tile in noticedTiles)
            if (Game.GetKind(tile) is { } kind) noticedCountByKind[kind]++;

        var (bestTile, highestValue) = (-1, int.MinValue);
        foreach (var tile in noticedTiles)
        {
            var value = GetValue(tile);
            if (Game.GetPartner(tile) is { } partner) value += GetValue(partner) - 20;
            if (value > highestValue) (bestTile, highestValue) = (tile, value);
        }
        return bestTile;
    }

    int GetValue(int tile)
    {
        var safeSlots = SimulatedGame.DockSize - 1 - Game.DockedCount;
        var uncoveringValue = 2 * Game.CountUncoveredBy(tile);
        if (Game.GetKind(tile) is not { } kind) return uncoveringValue + HiddenTileValue;

        var dockedCount = Game.CountInDock(kind);
        var missingCount = 3 - dockedCount;
        var canCompleteTriple = noticedCountByKind[kind] >= missingCount && missingCount - 1 <= safeSlots;
        return uncoveringValue + (canCompleteTriple ? 60 + 20 * dockedCount : dockedCount == 1 ? 8 : 0);
    }
}
