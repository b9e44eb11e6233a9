using System.Numerics;
using Raylib_cs;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Checks partial redraws of 3D scenes: after a solid has moved, compares the window with a complete redraw.</summary>
static unsafe class SpacePixelBench
{
    /// <summary>Tolerance, because the faintest parts of shadows are not redrawn.</summary>
    const int Tolerance = 48;
    static readonly Vector3 start = new(-2, 0.6f, 2), end = new(1.9f, 0.6f, -1.3f);

    public static IEnumerable<Measure> Run(Window window)
    {
        (string Event, int Steps, Vector3? To)[] cases = [("has moved over others", 30, end), ("has jumped", 1, end), ("was removed", 1, null)];
        foreach (var (how, steps, to) in cases)
            yield return Measure.AtMost($"pixels: wrong pixels after a solid {how}", CountWrongPixels(window, steps, to), 0);
    }

    /// <param name="to">New position of the solid; null to remove it.</param>
    static int CountWrongPixels(Window window, int steps, Vector3? to)
    {
        var (loop, moved) = CreateScene(window, start);
        for (var step = 1; step <= steps; step++)
        {
            if (to is { } there) moved!.Position = Vector3.Lerp(start, there, (float)step / steps);
            else moved!.Destroy();
            loop.Step(InputSimulator.Frame);
        }
        loop.Step(InputSimulator.Frame);
        var seen = Read(window);
        CreateScene(window, to);
        return seen.Zip(Read(window)).Count(pair => Math.Abs(pair.First - pair.Second) > Tolerance);
    }

    /// <summary>Creates a floor full of solids, and one above them.</summary>
    static (WindowLoop Loop, Solid? Above) CreateScene(Window window, Vector3? above)
    {
        var game = new Game();
        var view = new SpaceView(new(53, 40, default, 125), new(default, new(6, 8)), [new(Picture.Find("table/face"))], Picture.Find("table/glow"));
        game.Root.Add(new Canvas { Children = [new Fill { Anchor = Anchor.Fill }, view] });
        for (var i = 0; i < 25; i++) AddSolid(new(i % 5 * 1.1f - 2.2f, 0.17f, i / 5 * 1.3f - 2.6f));
        var solid = above is { } place ? AddSolid(place) : null;
        var loop = new WindowLoop(game, window);
        do loop.Step(InputSimulator.Frame);
        while (!window.IsArtReady);
        return (loop, solid);

        Solid AddSolid(Vector3 place) =>
            view.Add(new Solid { Size = new(1, 0.34f, 1.2f), Position = place, Face = 0, Colors = new("#FFF4D8", "#E8D8B0", "#3E9A78") });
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
