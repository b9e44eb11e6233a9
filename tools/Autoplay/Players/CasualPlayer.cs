namespace Trillium.Tools;

/// <summary>Plays as most people do: finds what goes with the dock, and of the other free tiles sees a dozen, whichever they are. Means to be
/// sensible, but now and then taps a wrong one.</summary>
sealed class CasualPlayer(SimulatedGame game, Random random) : SensiblePlayer(game)
{
    const int TapsForASlip = 8;

    protected override int Choose()
    {
        int[] seen = [.. Game.Free.Where(GoesWithDock), .. Glance(random)];
        return random.Next(TapsForASlip) == 0 ? seen[random.Next(seen.Length)] : Best([.. seen.Distinct()]);
    }

    bool GoesWithDock(int tile) => Game.KindOf(tile) is { } kind && Game.CountInDock(kind) > 0;
}
