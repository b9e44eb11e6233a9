namespace Trillium.Tools;

/// <summary>Plays as most people do: finds what goes with the dock, and of the other free tiles sees a dozen, whichever they are. Means to be
/// sensible, but now and then taps a wrong one. Hidden tiles are opened eagerly, or taken like any other.</summary>
sealed class CasualPlayer(SimulatedGame game, Random random, int worthOfHidden) : SensiblePlayer(game)
{
    const int TapsForASlip = 8;

    protected override int WorthOfHidden => worthOfHidden;

    protected override int Choose()
    {
        var seen = Glance(random);
        foreach (var tile in Game.Free)
            if (GoesWithDock(tile) && !seen.Contains(tile)) seen.Add(tile);
        return random.Next(TapsForASlip) == 0 ? seen[random.Next(seen.Count)] : Best(seen);
    }

    bool GoesWithDock(int tile) => Game.KindOf(tile) is { } kind && Game.CountInDock(kind) > 0;
}
