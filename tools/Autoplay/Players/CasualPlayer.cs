namespace Trillium.Tools;

/// <summary>Plays like most people: overlooks some tiles if many are free, and sometimes takes a random one.</summary>
sealed class CasualPlayer(SimulatedGame game, Random random, int hiddenTileValue) : SensiblePlayer(game)
{
    /// <summary>On average, one of this many taps is random.</summary>
    const int TapsPerRandomTap = 8;

    protected override int HiddenTileValue => hiddenTileValue;

    protected override int Choose()
    {
        var noticedTiles = NoticeRandomTiles(random);
        foreach (var tile in Game.FreeTiles)
            if (MatchesDock(tile) && !noticedTiles.Contains(tile)) noticedTiles.Add(tile);
        return random.Next(TapsPerRandomTap) == 0 ? noticedTiles[random.Next(noticedTiles.Count)] : ChooseBest(noticedTiles);
    }

    bool MatchesDock(int tile) => Game.GetKind(tile) is { } kind && Game.CountInDock(kind) > 0;
}
