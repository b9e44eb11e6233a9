using Raylib_cs;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Plays the whole game in a window in which only changes are drawn, and compares each frame with the same one drawn whole.</summary>
static unsafe class PixelBench
{
    const int Levels = 4;
    /// <summary>So many frames are drawn at each size of the window.</summary>
    const int FramesOfSize = 200;
    static readonly (int Width, int Height)[] sizes = [(540, 960), (700, 800), (405, 720)];

    public static IEnumerable<Measure> Run()
    {
        Log.Lowest = LogLevel.Error;
        using var folder = new TemporaryFolder();
        using var window = new Window("Trillium") { KeepsPace = false };
        int frames = 0, compared = 0, wrong = 0;
        var player = new SimulatedPlayer(folder.Path, window: window);
        player.Drawn += () =>
        {
            // The frame during which the size changes is lost.
            if (window.DrawsChanges && frames % FramesOfSize > 0)
            {
                compared++;
                if (!IsWhole(window)) wrong++;
            }
            if (++frames % FramesOfSize > 0) return;
            var (width, height) = sizes[frames / FramesOfSize % sizes.Length];
            Raylib.SetWindowSize(width, height);
        };
        player.PlayTo(Levels);
        yield return Measure.AtLeast("pixels: frames of which only changes were drawn", compared, 500);
        yield return Measure.AtMost("pixels: those unlike the same drawn whole", wrong, 0);
    }

    static bool IsWhole(Window window)
    {
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        var parts = Rlgl.ReadScreenPixels(width, height);
        window.DrawAgain();
        var whole = Rlgl.ReadScreenPixels(width, height);
        var isSame = new Span<uint>(parts, width * height).SequenceEqual(new(whole, width * height));
        Raylib.MemFree(parts);
        Raylib.MemFree(whole);
        return isSame;
    }
}
