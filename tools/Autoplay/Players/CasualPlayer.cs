namespace Trillium.Tools;

/// <summary>Plays like most people. Notices all free tiles that match the dock and a random dozen of the others. Chooses sensibly, but sometimes taps
/// a wrong tile.</summary>
sealed class CasualPlayer(SimulatedGame game, Random random, int hiddenTileValue) : SensiblePlayer(game)
{
    const int TapsPerMistake = 8;

    protected override int HiddenTileValue => hiddenTileValue;

    protected override int Choose()
    {
        var seen = NoticeRandomTiles(random);
        foreach (var tile in Game.Free)
            if (MatchesDock(tile) && !seen.Contains(tile)) seen.Add(tile);
        return random.Next(TapsPerMistake) == 0 ? seen[random.Next(seen.Count)] : ChooseBest(seen);
    }

    bool MatchesDock(int tile) => Game.GetKind(tile) is { } kind && Game.CountInDock(kind) > 0;
}
