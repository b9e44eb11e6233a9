namespace Trillium.Tools;

/// <summary>Sees a dozen of the free tiles, whichever they are, and grabs pairs: what goes with the dock, else two that are alike or a
/// hidden one, out of curiosity, else anything. How full the dock is does not worry him.</summary>
sealed class HastyPlayer(SimulatedGame game, Random random) : Player(game)
{
    protected override int Choose()
    {
        var seen = Glance(random);
        return seen.MaxBy(tile => Game.KindOf(tile) is { } kind
            ? 2 * Game.CountInDock(kind) + Math.Min(1, seen.Count(other => other != tile && Game.KindOf(other) == kind))
            : 1);
    }
}
