using System.Numerics;
using Raylib_cs;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Checks partial redraws of 3D scenes: after a solid was moved or removed, compares the window with a newly created scene.</summary>
static unsafe class SpacePixelBench
{
    /// <summary>Accepted difference of a colour value, because the faintest parts of shadows are not redrawn.</summary>
    const int Tolerance = 48;
    /// <summary>Positions between which the solid moves.</summary>
    static readonly Vector3 start = new(-2, 0.6f, 2), end = new(1.9f, 0.6f, -1.3f);

    public static IEnumerable<Metric> Run(Window window)
    {
        (string Event, int Steps, Vector3? To)[] cases = [("has moved over others", 30, end), ("has jumped", 1, end), ("was removed", 1, null)];
        foreach (var (eventName, steps, to) in cases)
            yield return Metric.AtMost($"pixels: wrong pixels after a solid {eventName}", CountWrongColorValues(window, steps, to), 0);
    }

    /// <param name="newPosition">New position of the solid; null to remove it.</param>
    static int CountWrongColorValues(Window window, int steps, Vector3? newPosition)
    {
        var (loop, movedSolid) = CreateScene(window, start);
        for (var step = 1; step <= steps; step++)
        {
            if (newPosition is { } target) movedSolid!.Position = Vector3.Lerp(start, target, (float)step / steps);
            else movedSolid!.Destroy();
            loop.Step(InputSimulator.FrameSeconds);
        }
        loop.Step(InputSimulator.FrameSeconds);
        var pixels = Read(window);
        CreateScene(window, newPosition);
        return pixels.Zip(Read(window)).Count(pair => Math.Abs(pair.First - pair.Second) > Tolerance);
    }

    /// <summary>Creates a floor full of solids, and one more solid above them if a position is given.</summary>
    static (WindowLoop Loop, Solid? TopSolid) CreateScene(Window window, Vector3? topPosition)
    {
        var game = new Game();
        var view = new SpaceView(new(53, 40, default, 125), new(default, new(6, 8)), [new(Picture.Find("table/face"))], Picture.Find("table/glow"));
        game.Root.Add(new Canvas { Children = [new Fill { Anchor = Anchor.Fill }, view] });
        for (var i = 0; i < 25; i++) AddSolid(new(i % 5 * 1.1f - 2.2f, 0.17f, i / 5 * 1.3f - 2.6f));
        var topSolid = topPosition is { } place ? AddSolid(place) : null;
        var loop = new WindowLoop(game, window);
        do loop.Step(InputSimulator.FrameSeconds);
        while (!window.IsArtReady);
        return (loop, topSolid);

        Solid AddSolid(Vector3 place) =>
            view.Add(new Solid { Size = new(1, 0.34f, 1.2f), Position = place, FaceIndex = 0, Colors = new("#FFF4D8", "#E8D8B0", "#3E9A78") });
    }

    static byte[] Read(Window window)
    {
        window.Redraw();
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        var pixels = Rlgl.ReadScreenPixels(width, height);
        var copy = new Span<byte>(pixels, width * height * 4).ToArray();
        Raylib.MemFree(pixels);
        return copy;
    }
}
