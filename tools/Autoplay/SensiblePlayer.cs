namespace Trillium.Tools;

/// <summary>Plays as people do who look before they tap: finishes what it can finish, keeps the dock loose and otherwise takes what lays
/// open the most. It uses no boosters and knows no hidden picture.</summary>
sealed class SensiblePlayer(ITable table)
{
    /// <summary>Tiles of each kind that may be tapped now.</summary>
    readonly Dictionary<int, int> open = [];

    /// <summary>Plays to the end and tells how many taps it took and how full the dock has been.</summary>
    public (bool Won, int Taps, int Fullest) Play()
    {
        var (taps, fullest) = (0, 0);
        while (!table.IsWon && !table.IsLost && table.Free.Count > 0)
        {
            table.Tap(Choose());
            taps++;
            fullest = Math.Max(fullest, table.InDock);
        }
        return (table.IsWon, taps, fullest);
    }

    int Choose()
    {
        open.Clear();
        foreach (var tile in table.Free)
            if (table.KindOf(tile) is { } kind) open[kind] = open.GetValueOrDefault(kind) + 1;

        var (best, most) = (-1, int.MinValue);
        foreach (var tile in table.Free)
        {
            var worth = Worth(tile);
            if (table.PartnerOf(tile) is { } partner) worth += Worth(partner) - 20;
            if (worth > most) (best, most) = (tile, worth);
        }
        return best;
    }

    int Worth(int tile)
    {
        var room = table.DockSize - 1 - table.InDock;
        var opens = 2 * table.Uncovers(tile);
        if (table.KindOf(tile) is not { } kind) return opens + 20;

        var docked = table.CountInDock(kind);
        var missing = 3 - docked;
        var canFinish = open[kind] >= missing && missing - 1 <= room;
        return opens + (canFinish ? 60 + 20 * docked : docked == 1 ? 8 : 0);
    }
}
