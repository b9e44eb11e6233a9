using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Plans twelve taps ahead with all that can be seen, half-covered tiles included, and goes the way that leaves the dock the
/// emptiest and the board the widest open. Hidden tiles it turns over while there is room for them.</summary>
sealed class CleverPlayer(SimulatedGame game) : Player(game)
{
    const int TapsAhead = 12;

    /// <summary>So many ways are followed at a time, always the best ones.</summary>
    const int MostWays = 16;

    /// <summary>What speaks for a way, beside the tiles that it lays open: pairs in the dock, and hidden tiles turned over.</summary>
    const int WorthOfPair = 3, WorthOfHidden = 12;

    /// <summary>A way thought of: where it leads, the taps it is made of, which tiles it takes, in whatever order, and what it gains.</summary>
    readonly record struct Way(SimulatedGame Game, int[] Taps, long Tiles, int Gain);

    /// <summary>What could be tapped next on a way.</summary>
    readonly record struct Step(int Way, int Tile, long Tiles, int Gain, int Worth);

    readonly Stack<SimulatedGame> spare = [];
    readonly List<Step> best = [];
    readonly Queue<int> plan = [];
    readonly int[] laysOpen = new int[game.AmountOfKinds];
    List<Way> ways = [], next = [];

    protected override int Choose()
    {
        if (plan.Count == 0) Think();
        var tile = plan.Dequeue();
        // What comes to light may change the plan.
        if (Game.Uncovers(tile) > 0) plan.Clear();
        return tile;
    }

    void Think()
    {
        ways.Clear();
        ways.Add(new(Game.Imagine(), [], 0, 0));
        for (var ahead = 0; ahead < TapsAhead && !ways[0].Game.IsWon; ahead++)
        {
            best.Clear();
            for (var way = 0; way < ways.Count; way++) FindSteps(way);
            if (best.Count == 0) break;
            next.Clear();
            foreach (var step in best) next.Add(Follow(step));
            foreach (var way in ways) spare.Push(way.Game);
            (ways, next) = (next, ways);
        }
        foreach (var tap in ways[0].Taps) plan.Enqueue(tap);
        if (plan.Count == 0) plan.Enqueue(Game.Free[0]);
        foreach (var way in ways) spare.Push(way.Game);
    }

    /// <summary>Weighs what could be tapped next on a way without losing; of each kind only the tiles that lay open the most.</summary>
    void FindSteps(int number)
    {
        var way = ways[number];
        Array.Fill(laysOpen, -1);
        foreach (var tile in way.Game.Free)
        {
            var opens = way.Game.Uncovers(tile);
            if (way.Game.KindOf(tile) is { } kind && way.Game.PartnerOf(tile) is null)
            {
                if (opens <= laysOpen[kind]) continue;
                laysOpen[kind] = opens;
            }
            var (dock, pairs) = DockAfter(way.Game, tile);
            if (dock >= SimulatedGame.DockSize) continue;
            var gain = way.Gain + opens;
            if (way.Game.Layout.Tiles[tile].Effect == TileEffectType.Unknown) gain += WorthOfHidden;
            var worth = gain + WorthOfPair * pairs - dock * dock;
            if (best.Count == MostWays && worth <= best[^1].Worth) continue;
            Keep(new(number, tile, way.Tiles + Mark(Math.Min(tile, way.Game.PartnerOf(tile) ?? tile)), gain, worth));
        }
    }

    /// <summary>Keeps the best steps in order, and of those that lead to the same board only one.</summary>
    void Keep(Step step)
    {
        foreach (var other in best)
            if (other.Tiles == step.Tiles) return;
        var place = best.Count;
        while (place > 0 && best[place - 1].Worth < step.Worth) place--;
        best.Insert(place, step);
        if (best.Count > MostWays) best.RemoveAt(MostWays);
    }

    Way Follow(Step step)
    {
        var way = ways[step.Way];
        var game = spare.Count > 0 ? spare.Pop() : Game.Imagine();
        game.TakeOver(way.Game);
        game.Tap(step.Tile);
        return new(game, [.. way.Taps, step.Tile], step.Tiles, step.Gain);
    }

    /// <summary>Loose tiles in the dock after a tap, and how many pairs there are more than before.</summary>
    static (int Loose, int Pairs) DockAfter(SimulatedGame game, int tile)
    {
        var (loose, pairs) = Change(game, tile);
        if (game.PartnerOf(tile) is not { } partner) return (game.InDock + loose, pairs);
        var (more, morePairs) = Change(game, partner);
        return (game.InDock + loose + more, pairs + morePairs);
    }

    static (int Loose, int Pairs) Change(SimulatedGame game, int tile) =>
        (game.KindOf(tile) is { } kind ? game.CountInDock(kind) : 0) switch
        {
            0 => (1, 0),
            1 => (1, 1),
            _ => (-2, -1),
        };

    /// <summary>A number for each tile whose sums tell sets of tiles apart.</summary>
    static long Mark(int tile) => (tile + 1) * (tile + 7L) * 0x1E3779B97F4A7C15;
}
