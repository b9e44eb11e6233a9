namespace Trillium.Tools;

/// <summary>Plays carefully. Notices all free tiles, completes triples if possible, keeps the dock empty, and otherwise takes the tile that uncovers
/// the most.</summary>
class SensiblePlayer(SimulatedGame game) : Player(game)
{
    /// <summary>Number of noticed tiles of each kind.</summary>
    readonly int[] noticedByKind = new int[game.AmountOfKinds];

    /// <summary>Value of a tile whose picture is hidden.</summary>
    protected virtual int HiddenTileValue => 20;

    protected override int Choose() => ChooseBest(Game.Free);

    /// <summary>Returns the best of the noticed tiles.</summary>
    protected int ChooseBest(IReadOnlyList<int> seen)
    {
        Array.Clear(noticedByKind);
        foreach (var tile in seen)
            if (Game.GetKind(tile) is { } kind) noticedByKind[kind]++;

        var (best, highest) = (-1, int.MinValue);
        foreach (var tile in seen)
        {
            var value = GetValue(tile);
            if (Game.GetPartner(tile) is { } partner) value += GetValue(partner) - 20;
            if (value > highest) (best, highest) = (tile, value);
        }
        return best;
    }

    int GetValue(int tile)
    {
        var room = SimulatedGame.DockSize - 1 - Game.InDock;
        var uncovered = 2 * Game.CountUncoveredBy(tile);
        if (Game.GetKind(tile) is not { } kind) return uncovered + HiddenTileValue;

        var docked = Game.CountInDock(kind);
        var missing = 3 - docked;
        var canFinish = noticedByKind[kind] >= missing && missing - 1 <= room;
        return uncovered + (canFinish ? 60 + 20 * docked : docked == 1 ? 8 : 0);
    }
}
