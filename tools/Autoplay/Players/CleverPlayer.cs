using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Plans twelve taps ahead with a beam search. Uses all visible tiles, including half-covered ones. Prefers an empty dock and many uncovered
/// tiles, and reveals hidden tiles while there is room for them.</summary>
sealed class CleverPlayer(SimulatedGame game) : Player(game)
{
    const int TapsAhead = 12;

    /// <summary>Number of paths that the search follows at a time.</summary>
    const int BeamWidth = 16;

    /// <summary>Value of a pair in the dock and of a revealed tile, compared with an uncovered tile.</summary>
    const int PairValue = 3, HiddenTileValue = 12;

    /// <summary>A sequence of taps: the resulting game, the tapped tiles, a hash of them that does not depend on their order, and its
    /// value.</summary>
    readonly record struct SearchPath(SimulatedGame Game, int[] Taps, long TilesHash, int Value);

    /// <summary>A possible next tap of a path.</summary>
    readonly record struct SearchStep(int PathIndex, int Tile, long TilesHash, int Value, int Rating);

    readonly Stack<SimulatedGame> spareGames = [];
    readonly List<SearchStep> bestSteps = [];
    readonly Queue<int> plan = [];
    readonly int[] maxUncovered = new int[game.AmountOfKinds];
    List<SearchPath> paths = [], nextPaths = [];

    protected override int Choose()
    {
        if (plan.Count == 0) MakePlan();
        var tile = plan.Dequeue();
        // Newly uncovered tiles may change the plan.
        if (Game.CountUncoveredBy(tile) > 0) plan.Clear();
        return tile;
    }

    void MakePlan()
    {
        paths.Clear();
        paths.Add(new(Game.CreateForecast(), [], 0, 0));
        for (var tap = 0; tap < TapsAhead && !paths[0].Game.IsWon; tap++)
        {
            bestSteps.Clear();
            for (var path = 0; path < paths.Count; path++) FindSteps(path);
            if (bestSteps.Count == 0) break;
            nextPaths.Clear();
            foreach (var step in bestSteps) nextPaths.Add(Follow(step));
            foreach (var path in paths) spareGames.Push(path.Game);
            (paths, nextPaths) = (nextPaths, paths);
        }
        foreach (var tap in paths[0].Taps) plan.Enqueue(tap);
        if (plan.Count == 0) plan.Enqueue(Game.Free[0]);
        foreach (var path in paths) spareGames.Push(path.Game);
    }

    /// <summary>Rates the next taps of a path that do not lose the game. Of each kind, considers only the tiles that uncover the most.</summary>
    void FindSteps(int pathIndex)
    {
        var path = paths[pathIndex];
        Array.Fill(maxUncovered, -1);
        foreach (var tile in path.Game.Free)
        {
            var uncovered = path.Game.CountUncoveredBy(tile);
            if (path.Game.GetKind(tile) is { } kind && path.Game.GetPartner(tile) is null)
            {
                if (uncovered <= maxUncovered[kind]) continue;
                maxUncovered[kind] = uncovered;
            }
            var (dock, pairs) = PredictDock(path.Game, tile);
            if (dock >= SimulatedGame.DockSize) continue;
            var value = path.Value + uncovered;
            if (path.Game.Layout.Tiles[tile].Effect == TileEffectType.Unknown) value += HiddenTileValue;
            var rating = value + PairValue * pairs - dock * dock;
            if (bestSteps.Count == BeamWidth && rating <= bestSteps[^1].Rating) continue;
            AddStep(new(pathIndex, tile, path.TilesHash + GetHash(Math.Min(tile, path.Game.GetPartner(tile) ?? tile)), value, rating));
        }
    }

    /// <summary>Inserts a step into the sorted list of the best ones, unless another step leads to the same board.</summary>
    void AddStep(SearchStep step)
    {
        foreach (var other in bestSteps)
            if (other.TilesHash == step.TilesHash) return;
        var index = bestSteps.Count;
        while (index > 0 && bestSteps[index - 1].Rating < step.Rating) index--;
        bestSteps.Insert(index, step);
        if (bestSteps.Count > BeamWidth) bestSteps.RemoveAt(BeamWidth);
    }

    SearchPath Follow(SearchStep step)
    {
        var path = paths[step.PathIndex];
        var game = spareGames.Count > 0 ? spareGames.Pop() : Game.CreateForecast();
        game.CopyFrom(path.Game);
        game.Tap(step.Tile);
        return new(game, [.. path.Taps, step.Tile], step.TilesHash, step.Value);
    }

    /// <summary>Returns the number of unmatched tiles in the dock after a tap, and the change in the number of pairs.</summary>
    static (int Unmatched, int Pairs) PredictDock(SimulatedGame game, int tile)
    {
        var (unmatched, pairs) = PredictChange(game, tile);
        if (game.GetPartner(tile) is not { } partner) return (game.InDock + unmatched, pairs);
        var (partnerUnmatched, partnerPairs) = PredictChange(game, partner);
        return (game.InDock + unmatched + partnerUnmatched, pairs + partnerPairs);
    }

    static (int Unmatched, int Pairs) PredictChange(SimulatedGame game, int tile) =>
        (game.GetKind(tile) is { } kind ? game.CountInDock(kind) : 0) switch
        {
            0 => (1, 0),
            1 => (1, 1),
            _ => (-2, -1),
        };

    /// <summary>Returns the hash of a tile. The sum identifies a set of tiles.</summary>
    static long GetHash(int tile) => (tile + 1) * (tile + 7L) * 0x1E3779B97F4A7C15;
}
