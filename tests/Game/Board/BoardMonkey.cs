using System.Numerics;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Levels;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Monkey test: plays a level with random input, and checks all tiles after each frame.</summary>
sealed class BoardMonkey
{
    const int MaxFrames = 100_000, FingerCount = 3;

    readonly Random random;
    readonly Game game;
    readonly LevelController level;
    readonly FrameInput input = new();
    readonly bool[] isDown = new bool[FingerCount];
    readonly BoardRules rules;
    /// <summary>The frame in which the level is left if it has not ended.</summary>
    readonly int leaveFrame;
    bool isOver;

    public BoardMonkey(LevelData levelData, TileData[] kinds, int seed)
    {
        random = new(seed);
        game = new() { Random = random };
        level = game.Root.Add(new LevelController(levelData, TileDealer.Deal(levelData, kinds, random), new()));
        rules = new(level);
        leaveFrame = random.Next(5) == 0 ? random.Next(300) : MaxFrames;
        level.Won += () => isOver = IsWon = true;
        level.Lost += () => isOver = true;
    }

    public int TapCount { get; private set; }
    public bool IsWon { get; private set; }

    /// <summary>Plays until the level has ended or was left. Returns a description of the first error; null for none.</summary>
    public string? Play()
    {
        string? error = null;
        using var logSubscription = Log.Capture(line => error ??= line, LogLevel.Error);
        for (var frame = 0; frame < MaxFrames; frame++)
        {
            Step();
            if (level.Taps.IsEnabled && !isOver) UseBoosterOrTap();
            if ((error ?? rules.FindError()) is { } fault) return fault;
            if (frame >= leaveFrame && !isOver) return Leave() ?? error;
            if (!isOver) continue;
            if (IsWon || random.Next(2) == 0) return null;
            isOver = false;
            level.Revive(putsBesideDock: random.Next(2) == 0, _ => { });
        }
        return $"never ends, with {level.Board.Tiles.Count} tiles on the board and {level.Dock.Tiles.Count} in the dock";
    }

    void Step()
    {
        input.Clear();
        for (var finger = 0; finger < FingerCount; finger++)
        {
            if (random.Next(3) > 0) continue;
            isDown[finger] = !isDown[finger];
            input.Fingers.Add(new(finger, ChoosePoint(), isDown[finger] ? FingerPhase.Began : FingerPhase.Ended));
            if (isDown[finger]) TapCount++;
        }
        game.Step(random.NextDouble() * Clock.MaxDelta, input);
    }

    /// <summary>Returns a random point on a tile, mostly on one that can be taken.</summary>
    Vector2 ChoosePoint()
    {
        var candidates = random.Next(10) > 0 ? level.FreeTiles.ToList() : level.Board.Tiles;
        if (candidates.Count == 0) return default;
        var area = candidates[random.Next(candidates.Count)].CanvasArea;
        return area.Position + area.Size * new Vector2(random.NextSingle(), random.NextSingle());
    }

    /// <summary>Sometimes uses a booster or takes a tile, but usually does nothing.</summary>
    void UseBoosterOrTap()
    {
        switch (random.Next(100))
        {
            case < 3: level.ReturnTiles(random.Next(1, 4), isRevive: false, putsBesideDock: false, _ => { }); break;
            case < 6: level.Boosters.UsePowerUp(BoosterType.AllBoosters[random.Next(4)]); break;
            // In random levels, taps may not reach a stack, so sometimes take a tile directly.
            case 6 when level.FreeTiles.FirstOrDefault() is { } tile: level.Tap(tile); break;
        }
    }

    /// <summary>Leaves the level. Returns an error description if the level still ends afterwards; else null.</summary>
    string? Leave()
    {
        level.Clear();
        for (var frame = 0; frame < 20; frame++) Step();
        level.Close();
        for (var frame = 0; frame < 20; frame++) Step();
        return isOver ? "the level has ended after it was left" : null;
    }
}
