using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Plays a level without any sense: it taps what it can and what it cannot, uses boosters in the middle of flights and lets frames
/// take as long as they like. After every frame it counts the tiles.</summary>
sealed class Monkey
{
    const int MostFrames = 100_000;

    readonly Random random;
    readonly Player player;
    readonly LevelController level;
    readonly int tiles;
    int gone;
    bool isOver;

    public Monkey(LevelData data, TileData[] kinds, int seed)
    {
        random = new(seed);
        player = new() { Random = random };
        level = player.Root.Add(new LevelController(data, TileDealer.Deal(data, kinds, random), new()));
        tiles = level.Board.Tiles.Count;
        level.Dock.MatchRemoved += () => gone += 3;
        level.Won += () => isOver = IsWon = true;
        level.Lost += () => isOver = true;
    }

    public int Taps { get; private set; }
    public bool IsWon { get; private set; }

    /// <summary>Plays to the end; tells what went wrong, if anything did.</summary>
    public string? Play()
    {
        for (var frame = 0; frame < MostFrames; frame++)
        {
            player.Step(random.NextDouble() * Clock.LongestFrame);
            if (level.Taps.IsEnabled && !isOver) Act();
            if (Fault() is { } fault) return fault;
            if (!isOver) continue;
            if (IsWon || random.Next(2) == 0) return null;
            isOver = false;
            level.Revive(isSlotOutBox: random.Next(2) == 0, _ => { });
        }
        return $"never ends, with {level.Board.Tiles.Count} tiles on the board and {level.Dock.Tiles.Count} in the dock";
    }

    void Act()
    {
        switch (random.Next(200))
        {
            case < 60: Tap(level.FreeTiles.ToList()); break;
            case < 64: Tap(level.Board.Tiles); break;
            case < 70: level.ReturnTiles(random.Next(1, 4), isRevive: false, isSlotOutBox: false, _ => { }); break;
            case < 72 when level.SubmitIsAllowed && level.GetTilesHint() is { } hint:
                level.SubmitElements([.. hint.Where(tile => !tile.IsSubmitted)]);
                break;
            case < 74: Shuffle(); break;
            case 74 when !level.Dock.HasExtraSlot: level.Dock.AddExtraSlot().Appear(); break;
        }
    }

    void Tap(IReadOnlyList<Tile> among)
    {
        if (among.Count == 0) return;
        level.Tap(among[random.Next(among.Count)]);
        Taps++;
    }

    void Shuffle()
    {
        var mixed = level.Board.Tiles.Where(tile => tile.IsShuffleAllowed).ToList();
        var kinds = mixed.Select(tile => tile.TileData).ToArray();
        random.Shuffle(kinds);
        for (var i = 0; i < kinds.Length; i++) mixed[i].TileData = kinds[i];
    }

    string? Fault()
    {
        var dock = level.Dock;
        List<Tile> present = [.. level.Board.Tiles, .. dock.GetOutBoxTiles(), .. dock.Tiles.Select(docked => docked.Tile)];
        if (present.Count + gone != tiles) return $"{tiles} tiles became {present.Count + gone}";
        if (present.Distinct().Count() != present.Count) return "a tile is in two places";
        if (dock.Tiles.Any(docked => docked.State != DockedState.Resting)) return null;
        for (var i = 0; i < dock.Tiles.Count; i++)
        {
            if (i >= 2 && dock.Tiles[i].Tile.IsSameType(dock.Tiles[i - 2].Tile)) return "a triple stays in the dock";
            var tile = dock.Tiles[i].Tile;
            if (!player.Tweens.IsActive(tile) && Vector2.Distance(tile.Position, dock.GetSlotPosition(i)) > 1)
                return $"the tile of place {i} lies elsewhere";
        }
        return null;
    }
}
