namespace Trillium.Tools;

/// <summary>Notices a random dozen of the free tiles, and looks for pairs: takes a tile that matches the dock, else one of two that match each other
/// or a hidden one, else any. Ignores how full the dock is.</summary>
sealed class HastyPlayer(SimulatedGame game, Random random) : Player(game)
{
    protected override int Choose()
    {
        var seen = NoticeRandomTiles(random);
        return seen.MaxBy(tile => Game.GetKind(tile) is { } kind
            ? 2 * Game.CountInDock(kind) + Math.Min(1, seen.Count(other => other != tile && Game.GetKind(other) == kind))
            : 1);
    }
}
