using System.Diagnostics;
using System.Numerics;
using Raylib_cs;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Levels;
using Color = Raylib_cs.Color;

namespace Trillium.Tools;

/// <summary>What the fullest built-in level costs while nobody taps, and while one triple follows the other.</summary>
static class BoardBench
{
    const int Frames = 120;
    const int FramesBetweenTriples = 8;
    const int Rounds = 5;

    public static IEnumerable<Measure> Run()
    {
        Log.Lowest = LogLevel.Error;
        using var window = new Window("Trillium");
        window.KeepsPace = false;
        yield return Measure.AtMost("board: bytes a frame, nobody taps", BytesAtRest(window), 0);

        var texture = Texture();
        var ratios = Enumerable.Range(0, Rounds).Select(_ => Cascade(window, texture)).Order();
        yield return Measure.AtMost("board: a cascade against direct drawing", ratios.ElementAt(Rounds / 2), 1.5);
    }

    /// <summary>In the whole game, with all that moves around the board.</summary>
    static double BytesAtRest(Window window)
    {
        using var fresh = new FreshGame();
        GameData.SetLevel(FullestLevel(fresh.Game.Get<LevelDatabase>()));
        MergeGameAdapter.I.PlayGame("bench", 0);
        var stage = new WindowLoop(fresh.Game, window);
        do stage.Step(Hand.Frame);
        while (GameController.I.Level is not { IsBusy: false } || !window.IsArtReady);
        return IdleBench.BytesAFrame(stage);
    }

    static double Cascade(Window window, Texture2D texture)
    {
        var game = new Game { Random = new Random(1) };
        var database = new LevelDatabase(Content.Folder) { Random = game.Random };
        var data = database.GetLevelData(FullestLevel(database))!;
        var tiles = TileDealer.Deal(data, database.AvailableForLevel(data, 0), game.Random);
        var level = game.Root.Add(new LevelController(data, tiles, new()));
        var stage = new WindowLoop(game, window);
        do stage.Step(Hand.Frame);
        while (level.IsBusy || !window.IsArtReady);

        double own = 0, direct = 0;
        for (var frame = 0; frame < Frames; frame++)
        {
            if (frame % FramesBetweenTriples == 0 && level.GetTilesHint() is { } triple) level.SubmitElements(triple);
            own += Time(() => stage.Step(Hand.Frame));
            var quads = level.Board.Tiles.Concat(level.Dock.Tiles.Select(docked => docked.Tile)).SelectMany(QuadsOf).ToList();
            direct += Time(() => DrawDirectly(quads, texture));
        }
        return own / direct;
    }

    static int FullestLevel(LevelDatabase database) =>
        Enumerable.Range(0, database.DefaultLevel.TotalLevelCount).MaxBy(i => database.GetLevelData(i)!.GetAmountOfFilledCells());

    /// <summary>The window's pixels that a tile's shade, porcelain and picture cover.</summary>
    static IEnumerable<Rectangle> QuadsOf(TileBehavior tile)
    {
        foreach (var size in (Vector2[])[new(300, 316), new(200, 216), new(160, 160)])
        {
            var pixels = size * tile.Zoom / 2;
            yield return new(tile.Position / 2 - pixels / 2, pixels);
        }
    }

    static Texture2D Texture()
    {
        var image = Raylib.GenImageColor(2048, 2048, Color.Blank);
        Raylib.ImageDrawCircle(ref image, 100, 100, 100, Color.Gold);
        var texture = Raylib.LoadTextureFromImage(image);
        Raylib.UnloadImage(image);
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        return texture;
    }

    static void DrawDirectly(List<Rectangle> quads, Texture2D texture)
    {
        Raylib.BeginDrawing();
        Raylib.ClearBackground(Color.DarkGreen);
        foreach (var quad in quads) Raylib.DrawTexturePro(texture, new(0, 0, 200, 200), quad, Vector2.Zero, 0, Color.White);
        Raylib.EndDrawing();
    }

    static double Time(Action frame)
    {
        var watch = Stopwatch.StartNew();
        frame();
        return watch.Elapsed.TotalMilliseconds;
    }
}
