namespace Trillium.Tools;

/// <summary>Plays as people do who look before they tap: overlooks no free tile, finishes what it can finish, keeps the dock loose and
/// otherwise takes what lays open the most.</summary>
class SensiblePlayer(SimulatedGame game) : Player(game)
{
    /// <summary>Tiles of each kind among those that were noticed.</summary>
    readonly int[] open = new int[game.AmountOfKinds];

    /// <summary>What speaks for a tile because its picture is hidden.</summary>
    protected virtual int WorthOfHidden => 20;

    protected override int Choose() => Best(Game.Free);

    /// <summary>The best of the tiles that were noticed.</summary>
    protected int Best(IReadOnlyList<int> seen)
    {
        Array.Clear(open);
        foreach (var tile in seen)
            if (Game.KindOf(tile) is { } kind) open[kind]++;

        var (best, most) = (-1, int.MinValue);
        foreach (var tile in seen)
        {
            var worth = Worth(tile);
            if (Game.PartnerOf(tile) is { } partner) worth += Worth(partner) - 20;
            if (worth > most) (best, most) = (tile, worth);
        }
        return best;
    }

    int Worth(int tile)
    {
        var room = SimulatedGame.DockSize - 1 - Game.InDock;
        var opens = 2 * Game.Uncovers(tile);
        if (Game.KindOf(tile) is not { } kind) return opens + WorthOfHidden;

        var docked = Game.CountInDock(kind);
        var missing = 3 - docked;
        var canFinish = open[kind] >= missing && missing - 1 <= room;
        return opens + (canFinish ? 60 + 20 * docked : docked == 1 ? 8 : 0);
    }
}
