using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Plans several taps ahead with a beam search.</summary>
sealed class CleverPlayer(SimulatedGame game) : Player(game)
{
    const int TapsAhead = 12;

    /// <summary>Number of tap sequences that the search keeps after each step.</summary>
    const int BeamWidth = 16;

    /// <summary>Values of a pair in the dock, and of tapping a tile with a hidden picture. Uncovering a tile has the value 1.</summary>
    const int PairValue = 3, HiddenTileValue = 12;

    /// <summary>A sequence of taps, and the game after them. The hash identifies the set of tapped tiles, whatever their order.</summary>
    readonly record struct SearchPath(SimulatedGame Game, int[] Taps, ulong TilesHash, int Value);

    /// <summary>A possible next tap after a path. The value includes all taps of the path; the rating also considers the dock.</summary>
    readonly record struct SearchStep(int PathIndex, int Tile, ulong TilesHash, int Value, int Rating);

    readonly Stack<SimulatedGame> reusableGames = [];
    readonly List<SearchStep> bestSteps = [];
    readonly Queue<int> plannedTaps = [];
    readonly int[] maxUncoveredByKind = new int[game.AmountOfKinds];
    List<SearchPath> paths = [], nextPaths = [];

    protected override int Choose()
    {
        if (plannedTaps.Count == 0) MakePlan();
        var tile = plannedTaps.Dequeue();
        // Plan again after a tap that uncovers tiles, because they may allow better taps.
        if (Game.CountUncoveredBy(tile) > 0) plannedTaps.Clear();
        return tile;
    }

    void MakePlan()
    {
        paths.Clear();
        paths.Add(new(Game.CreateForecast(), [], 0, 0));
        for (var tap = 0; tap < TapsAhead && !paths[0].Game.IsWon; tap++)
        {
            bestSteps.Clear();
            for (var path = 0; path < paths.Count; path++) AddBestSteps(path);
            if (bestSteps.Count == 0) break;
            nextPaths.Clear();
            foreach (var step in bestSteps) nextPaths.Add(ExtendPath(step));
            foreach (var path in paths) reusableGames.Push(path.Game);
            (paths, nextPaths) = (nextPaths, paths);
        }
        foreach (var tap in paths[0].Taps) plannedTaps.Enqueue(tap);
        if (plannedTaps.Count == 0) plannedTaps.Enqueue(Game.FreeTiles[0]);
        foreach (var path in paths) reusableGames.Push(path.Game);
    }

    /// <summary>Adds the best next taps of a path to <see cref="bestSteps"/>, except those that lose the game.</summary>
    void AddBestSteps(int pathIndex)
    {
        var path = paths[pathIndex];
        Array.Fill(maxUncoveredByKind, -1);
        foreach (var tile in path.Game.FreeTiles)
        {
            var uncoveredCount = path.Game.CountUncoveredBy(tile);
            if (path.Game.GetKind(tile) is { } kind && path.Game.GetPartner(tile) is null)
            {
                if (uncoveredCount <= maxUncoveredByKind[kind]) continue;
                maxUncoveredByKind[kind] = uncoveredCount;
            }
            var (dockedCount, pairCountChange) = PredictDock(path.Game, tile);
            if (dockedCount >= SimulatedGame.DockSize) continue;
            var value = path.Value + uncoveredCount;
            if (path.Game.Layout.Tiles[tile].Effect == TileEffectType.Unknown) value += HiddenTileValue;
            var rating = value + PairValue * pairCountChange - dockedCount * dockedCount;
            if (bestSteps.Count == BeamWidth && rating <= bestSteps[^1].Rating) continue;
            AddStep(new(pathIndex, tile, path.TilesHash + GetHash(Math.Min(tile, path.Game.GetPartner(tile) ?? tile)), value, rating));
        }
    }

    /// <summary>Adds a step to the sorted list, unless another step there leads to the same set of tapped tiles.</summary>
    void AddStep(SearchStep step)
    {
        foreach (var other in bestSteps)
            if (other.TilesHash == step.TilesHash) return;
        var index = bestSteps.Count;
        while (index > 0 && bestSteps[index - 1].Rating < step.Rating) index--;
        bestSteps.Insert(index, step);
        if (bestSteps.Count > BeamWidth) bestSteps.RemoveAt(BeamWidth);
    }

    SearchPath ExtendPath(SearchStep step)
    {
        var path = paths[step.PathIndex];
        var game = reusableGames.Count > 0 ? reusableGames.Pop() : Game.CreateForecast();
        game.CopyFrom(path.Game);
        game.Tap(step.Tile);
        return new(game, [.. path.Taps, step.Tile], step.TilesHash, step.Value);
    }

    /// <summary>Estimates the number of tiles in the dock after a tap, and the change in the number of pairs.</summary>
    static (int DockedCount, int PairCountChange) PredictDock(SimulatedGame game, int tile)
    {
        var (dockedCountChange, pairCountChange) = PredictDockChange(game, tile);
        if (game.GetPartner(tile) is not { } partner) return (game.DockedCount + dockedCountChange, pairCountChange);
        var (partnerDockedCountChange, partnerPairCountChange) = PredictDockChange(game, partner, game.GetKind(tile));
        return (game.DockedCount + dockedCountChange + partnerDockedCountChange, pairCountChange + partnerPairCountChange);
    }

    /// <param name="previousKind">Kind of the chained tile that goes to the dock just before this one; null if there is none or it is
    /// unknown.</param>
    static (int DockedCountChange, int PairCountChange) PredictDockChange(SimulatedGame game, int tile, int? previousKind = null) =>
        (game.GetKind(tile) is { } kind ? (game.CountInDock(kind) + (kind == previousKind ? 1 : 0)) % 3 : 0) switch
        {
            0 => (1, 0),
            1 => (1, 1),
            _ => (-2, -1),
        };

    /// <summary>Returns the SplitMix64 hash of a tile. Different sets of tiles practically never have the same sum of hashes.</summary>
    static ulong GetHash(int tile)
    {
        var hash = (ulong)(tile + 1) * 0x9E3779B97F4A7C15;
        hash = (hash ^ (hash >> 30)) * 0xBF58476D1CE4E5B9;
        hash = (hash ^ (hash >> 27)) * 0x94D049BB133111EB;
        return hash ^ (hash >> 31);
    }
}
