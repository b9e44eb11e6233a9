using System.Diagnostics;
using System.Numerics;
using Raylib_cs;
using Trillium.Engine;
using Color = Raylib_cs.Color;
using Image = Trillium.Engine.Image;

namespace Trillium.Tools;

/// <summary>What the tree of nodes costs over handing the same quads to the graphics library directly.</summary>
static class FrameBench
{
    const int Frames = 40;
    const int Rounds = 9;
    /// <summary>The side of a sprite in pixels.</summary>
    const int Side = 60;

    public static IEnumerable<Measure> Run()
    {
        using var window = new Window("Trillium");
        window.KeepsPace = false;
        foreach (var count in new[] { 300, 1000 })
        {
            var random = new Random(1);
            var places = Enumerable.Range(0, count).Select(_ => new Vector2(random.Next(0, 480), random.Next(0, 900))).ToArray();
            var tree = Tree(window, places);
            var direct = Direct(places);
            List<double> ratios = [];
            // Side by side, round after round, so that whatever else the machine does weighs on both.
            for (var round = 0; round < Rounds; round++) ratios.Add(Time(tree) / Time(direct));
            yield return Measure.AtMost($"frame: {count} sprites against direct drawing", ratios.Order().ElementAt(Rounds / 2), 1.1);
        }
    }

    static Action Tree(Window window, Vector2[] places)
    {
        var game = new Game();
        var canvas = game.Root.Add(new Canvas());
        foreach (var place in places)
        {
            canvas.Add(new Image("tiles/00-garden/bee")
            {
                Anchor = Anchor.TopLeft, Pivot = default, Position = place * 2, Size = new(Side * 2, Side * 2),
            });
        }
        var stage = new WindowLoop(game, window);
        do stage.Step(Hand.Frame);
        while (!window.IsArtReady);
        return () => stage.Step(Hand.Frame);
    }

    static Action Direct(Vector2[] places)
    {
        var image = Raylib.GenImageColor(2048, 2048, Color.Blank);
        Raylib.ImageDrawCircle(ref image, Side / 2, Side / 2, Side / 2, Color.Gold);
        var texture = Raylib.LoadTextureFromImage(image);
        Raylib.UnloadImage(image);
        Raylib.SetTextureFilter(texture, TextureFilter.Bilinear);
        var source = new Rectangle(0, 0, Side, Side);
        return () =>
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Color.DarkGreen);
            foreach (var place in places) Raylib.DrawTexturePro(texture, source, new(place, Side, Side), Vector2.Zero, 0, Color.White);
            Raylib.EndDrawing();
        };
    }

    static double Time(Action frame)
    {
        frame();
        var watch = Stopwatch.StartNew();
        for (var i = 0; i < Frames; i++) frame();
        return watch.Elapsed.TotalMilliseconds;
    }
}
