namespace Trillium.Tools;

/// <summary>Notices a limited number of free tiles, and ignores how full the dock is.</summary>
sealed class HastyPlayer(SimulatedGame game, Random random) : Player(game)
{
    protected override int Choose()
    {
        var noticedTiles = NoticeRandomTiles(random);
        return noticedTiles.MaxBy(tile => Game.GetKind(tile) is { } kind
            ? 2 * Game.CountInDock(kind) + Math.Min(1, noticedTiles.Count(other => other != tile && Game.GetKind(other) == kind))
            : 1);
    }
}
