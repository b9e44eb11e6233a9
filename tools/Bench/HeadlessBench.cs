using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>How much faster than life a player runs without a window.</summary>
static class HeadlessBench
{
    public static IEnumerable<Measure> Run()
    {
        var game = new Game();
        var canvas = game.Root.Add(new Canvas());
        for (var i = 0; i < 500; i++)
        {
            var box = canvas.Add(new Box { Size = new(10, 10) });
            if (i % 5 == 0) box.MoveXTo(100, 1).Forever().ToAndFro();
        }
        var hand = new Hand(game);
        hand.Wait(20);
        var watch = Stopwatch.StartNew();
        const int seconds = 300;
        hand.Wait(seconds);
        yield return Measure.AtLeast("headless: simulated seconds a second", seconds / watch.Elapsed.TotalSeconds, 200);
    }
}
