using System.Numerics;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>The game's window: tells what is done in it and shows the canvas as large as it fits.</summary>
public sealed class Window : IDisposable
{
    static readonly Vector2 canvas = new(1080, 1920);
    readonly Press press;
    readonly QuadBatch batch;
    readonly Listener listener = new();
    Painter? painter;
    Matrix3x2 view;
    string? screenshot;

    public Window(string title, int width = 540, int height = 960)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint);
        Raylib.InitWindow(width, height, title);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetTargetFPS(60);
        press = new();
        batch = new();
        view = FindView();
    }

    public bool CloseAsked => Raylib.WindowShouldClose();
    public bool IsMinimised => Raylib.IsWindowMinimized();
    public bool IsFocused => Raylib.IsWindowFocused();
    public bool WasResized => Raylib.IsWindowResized();
    /// <summary>How long the last frame took.</summary>
    public float FrameSeconds => Raylib.GetFrameTime();

    /// <summary>Whether every picture and letter that was to be drawn can be seen by now.</summary>
    public bool IsArtReady => press.IsDone;

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    /// <summary>Fills in what was pressed, typed and turned since the last frame.</summary>
    public void Poll(Signals signals)
    {
        Matrix3x2.Invert(view, out var toCanvas);
        listener.Fill(signals, toCanvas);
    }

    /// <summary>Starts a frame in which the painter draws on this window.</summary>
    public void Begin(Painter painter)
    {
        view = FindView();
        press.Step();
        Raylib.BeginDrawing();
        Raylib.ClearBackground(new(0x1F, 0x5B, 0x4A));
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        batch.Begin(width, height);
        painter.Begin(press, batch, view, new Clip(0, 0, width, height).Cut(new Rect(Vector2.Zero, canvas).Around(view)));
        this.painter = painter;
    }

    /// <summary>Shows the frame.</summary>
    public void End()
    {
        painter?.End();
        painter = null;
        if (screenshot is not null) Save(screenshot);
        screenshot = null;
        Raylib.EndDrawing();
    }

    /// <summary>Writes the frame that is being drawn, or else the next one, to a PNG file when it ends.</summary>
    public void Screenshot(string path) => screenshot = path;

    public void Dispose()
    {
        batch.Dispose();
        press.Dispose();
        Raylib.CloseWindow();
    }

    /// <summary>The way from the canvas to the window's pixels: as large as it fits, in the middle.</summary>
    static Matrix3x2 FindView()
    {
        var window = new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        var scale = MathF.Min(window.X / canvas.X, window.Y / canvas.Y);
        var corner = (window - canvas * scale) / 2;
        return Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(MathF.Round(corner.X), MathF.Round(corner.Y));
    }

    static void Save(string path)
    {
        var image = Raylib.LoadImageFromScreen();
        Raylib.ExportImage(image, path);
        Raylib.UnloadImage(image);
    }
}
