using System.Diagnostics;
using System.Numerics;
using Raylib_cs;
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
        using var window = new Window("Trillium");
        window.KeepsPace = false;
        var (player, level) = Lay();
        var stage = new Stage(player, window);
        while (level.IsBusy) stage.Step(Hand.Frame);
        do stage.Step(Hand.Frame);
        while (!window.IsArtReady);
        yield return Measure.AtMost("board: bytes a frame, nobody taps", IdleBench.BytesAFrame(stage), 0);

        var texture = Texture();
        List<double> ratios = [];
        for (var round = 0; round < Rounds; round++)
        {
            (player, level) = Lay();
            stage = new(player, window);
            while (level.IsBusy) stage.Step(Hand.Frame);
            double own = 0, others = 0;
            for (var frame = 0; frame < Frames; frame++)
            {
                if (frame % FramesBetweenTriples == 0 && level.GetTilesHint() is { } triple) level.SubmitElements(triple);
                own += Time(() => stage.Step(Hand.Frame));
                var quads = level.Board.Tiles.Concat(level.Dock.Cases.Select(record => record.Tile)).SelectMany(QuadsOf).ToList();
                others += Time(() => DrawDirectly(quads, texture));
            }
            ratios.Add(own / others);
        }
        yield return Measure.AtMost("board: a cascade against direct drawing", ratios.Order().ElementAt(Rounds / 2), 1.5);
    }

    static (Player, LevelController) Lay()
    {
        var player = new Player { Random = new Random(1) };
        var database = new LevelDatabase(Content.Folder) { Random = player.Random };
        var data = Enumerable.Range(0, database.DefaultLevel.TotalLevelCount).Select(i => database.GetLevelData(i)!).MaxBy(level => level.GetAmountOfFilledCells())!;
        return (player, player.Root.Add(new LevelController(data, TileDealer.Deal(data, database.AvailableForLevel(data, 0), player.Random), new())));
    }

    /// <summary>The window's pixels that a tile's shade, porcelain and picture cover.</summary>
    static IEnumerable<Rectangle> QuadsOf(TileBehavior tile)
    {
        foreach (var size in (Vector2[])[new(320, 404), new(200, 216), new(160, 160)])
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
