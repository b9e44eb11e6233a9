using System.Diagnostics;
using System.Numerics;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>The game's window: tells what is done in it and shows the canvas as large as will fit.</summary>
public sealed class Window : IDisposable
{
    const int SlowestFrames = 60;
    /// <summary>After this many frames that looked the same nothing seems to move at all.</summary>
    const int StillFrames = 20;
    /// <summary>A frame that looks like the last one is shown all the same after this long, for another window may have lain on this one.</summary>
    static readonly TimeSpan longestUnshown = TimeSpan.FromSeconds(0.5);
    readonly TextureCache cache;
    readonly QuadBatch batch;
    readonly BackBuffer backBuffer;
    readonly InputReader input = new();
    readonly Letterbox letterbox = new();
    readonly CanvasRenderer renderer = new();
    readonly WindowIcon icon = new("icon");
    readonly EventQueue events;
    readonly TimeSpan shortestFrame;
    long frameStart = Stopwatch.GetTimestamp();
    long lastEnd = Stopwatch.GetTimestamp(), lastShown;
    int sameFrames;
    /// <summary>Also when it has its former size again by the next frame.</summary>
    bool wasResized;
    Painter? painter;
    Matrix3x2 view;
    Action<Raylib_cs.Image>? screenshot;
    MouseCursor cursor;

    public Window(string title, int width = 540, int height = 960)
    {
        Housekeeping.Begin();
        using var screen = Screen.Find();
        // The first letter takes long; while the window opens, another thread has time for it.
        Task.Run(() => new TextLayout(title, new()).Letters[0].Body!.Draw(1).Dispose());
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Screen.Open(width, height, title);
        Raylib.SetExitKey(KeyboardKey.Null);
        FitScreen(screen, width, height);
        shortestFrame = TimeSpan.FromSeconds(1.0 / Math.Max(SlowestFrames, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor())));
        backBuffer = new();
        cache = new();
        batch = new();
        events = EventQueue.Open();
        view = FindView();
    }

    public bool CloseAsked => Raylib.WindowShouldClose();
    public bool IsMinimised => Raylib.IsWindowMinimized();
    public bool IsFocused => Raylib.IsWindowFocused();
    /// <summary>Whether the last frames all looked the same.</summary>
    public bool IsStill => sameFrames > StillFrames;
    /// <summary>How long the last frame has been there.</summary>
    public double FrameSeconds => Stopwatch.GetElapsedTime(frameStart).TotalSeconds;
    /// <summary>Whether frames come at the screen's pace; otherwise as fast as they are drawn.</summary>
    public bool KeepsPace { get; set; } = true;

    /// <summary>Whether what looks as in the last frame stays as it is.</summary>
    internal bool DrawsChanges => backBuffer.IsKept;

    /// <summary>Whether the first picture or letter can be seen.</summary>
    public bool HasArt => cache.HasTextures;

    /// <summary>Whether pictures that were seen stay ready for much longer, at the cost of memory: where the player goes to and fro.</summary>
    public bool KeepsMore { set => cache.KeepsMore = value; }

    /// <summary>Pixels for each unit of the canvas in the pictures that are made now.</summary>
    public float PictureScale => cache.Scale;

    /// <summary>Whether a picture or letter should have been seen in the last frame, and was not there yet.</summary>
    public bool HasGap { get; private set; }

    /// <summary>Whether every picture and letter that was to be drawn can be seen by now.</summary>
    public bool IsArtReady => cache.IsDone && letterbox.IsSettled;

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    /// <summary>Has pictures made before they are first shown, to be seen at this share of their own size.</summary>
    public Preload Prepare(IEnumerable<Picture> pictures, float scale = 1) =>
        new(pictures.Select(picture => cache.Prepare(picture.Artwork, scale, view.M11)).ToList());

    /// <summary>Draws a picture at once, so that the next frame can show it. Only for pictures that take a few milliseconds.</summary>
    public void PrepareNow(Picture picture) => cache.PrepareNow(picture.Artwork, view.M11);

    /// <summary>Whether all pictures and letters of a node and of those below it are made for this window, wherever it stands. What they lack is
    /// made from now on.</summary>
    public bool IsMade(Node node) => painter is not null && renderer.IsMade(node, painter);

    /// <summary>Puts the window aside as its own key would.</summary>
    public void Minimise() => Raylib.MinimizeWindow();

    /// <summary>Brings the window before all others.</summary>
    public void ComeForward()
    {
        if (IsMinimised) Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }

    /// <summary>Fills in what was pressed, typed and turned since the last time; tells whether there was anything,
    /// or a new size to draw for.</summary>
    public bool Poll(FrameInput signals)
    {
        Matrix3x2.Invert(view, out var toCanvas);
        return input.Fill(signals, toCanvas) | wasResized;
    }

    /// <summary>Starts a frame in which the painter draws on this window.</summary>
    public void Begin(Painter painter)
    {
        this.painter = painter;
        painter.HasGap = false;
        // What follows belongs to the new frame's time.
        var passed = FrameSeconds;
        frameStart = Stopwatch.GetTimestamp();
        view = FindView();
        if (cache.Step(view.M11)) batch.ForgetLast();
        Raylib.BeginDrawing();
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        var whole = new Clip(0, 0, width, height);
        var canvas = whole.Cut(new Rect(Vector2.Zero, Canvas.DesignSize).Around(view));
        backBuffer.Begin(width, height, wasResized);
        wasResized = false;
        batch.Begin(width, height);
        letterbox.Follow(painter.Scene, painter.SceneLight, painter.Dusk);
        painter.Begin(cache, batch, view, whole);
        painter.Ground(Letterbox.Ground);
        if (canvas != whole)
        {
            Matrix3x2.Invert(view, out var toCanvas);
            letterbox.Draw(painter, new Rect(0, 0, width, height).Around(toCanvas), passed);
            // All this stays; where the canvas fills the window, what covers that hides the ground, too.
            painter.Begin(cache, batch, view, canvas);
        }
        else letterbox.Hide();
    }

    /// <summary>Lets the mouse's form tell what can be done where it is.</summary>
    public void Point(Control? at)
    {
        var form = at switch
        {
            TextField { Interactable: true } => MouseCursor.IBeam,
            { IsClickable: true } => MouseCursor.PointingHand,
            _ => MouseCursor.Default,
        };
        if (form != cursor) Raylib.SetMouseCursor(cursor = form);
    }

    /// <summary>Shows the frame.</summary>
    public void End()
    {
        HasGap = painter is { HasGap: true };
        painter?.End();
        painter = null;
        sameFrames = batch.End(DrawsChanges) ? 0 : sameFrames + 1;
        if (screenshot is not null) TakeScreenshot();
        backBuffer.End();
        Rlgl.DrawRenderBatchActive();
        if (sameFrames == 0 || !DrawsChanges || Stopwatch.GetElapsedTime(lastShown) > longestUnshown)
        {
            Raylib.SwapScreenBuffer();
            lastShown = Stopwatch.GetTimestamp();
        }
        if (HasArt) icon.Step();
        // The screen itself may set the pace; this does where it does not. Nobody wants to wait for the first picture.
        var rest = shortestFrame - Stopwatch.GetElapsedTime(lastEnd);
        if (KeepsPace && HasArt && rest > TimeSpan.Zero) Thread.Sleep(rest);
        lastEnd = Stopwatch.GetTimestamp();
        Listen();
    }

    /// <summary>Waits until something is done in the window, or for this many seconds.</summary>
    public void Wait(double atMost)
    {
        events.Wait(TimeSpan.FromSeconds(atMost));
        Listen();
    }

    /// <summary>Draws all of the last frame once more, without showing it.</summary>
    internal void DrawAgain() => batch.DrawAgain();

    /// <summary>Writes the frame that is being drawn, or else the next one, to a PNG file when it ends.</summary>
    public void Screenshot(string path) => screenshot = frame => Raylib.ExportImage(frame, path);

    /// <summary>Adds the frame to a strip when it ends.</summary>
    public void Screenshot(FilmStrip strip) => screenshot = strip.Add;

    public void Dispose()
    {
        batch.Dispose();
        cache.Dispose();
        Raylib.CloseWindow();
        GC.KeepAlive(events);
    }

    void Listen()
    {
        events.KeepBack();
        Raylib.PollInputEvents();
        wasResized |= Raylib.IsWindowResized();
    }

    /// <summary>Enlarges the window as much as the player has enlarged all else on the screen, but never beyond what bars leave of it.</summary>
    static void FitScreen(Screen screen, int width, int height)
    {
        // As high as it is on a screen on which nothing is enlarged.
        const float titleBar = 32;
        var monitor = Raylib.GetCurrentMonitor();
        var free = new Rect(Raylib.GetMonitorPosition(monitor), new(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor)));
        if (free.Height == 0) return;
        if (WorkArea.Find(screen.Display) is { } area && free.Cut(area) is { Height: > 0 } rest) free = rest;
        // Some screens tell about their size in millimetres instead, and so never quite 1. macOS enlarges by itself.
        var scale = OperatingSystem.IsMacOS() ? 1 : Math.Max(1, MathF.Round(Raylib.GetWindowScaleDPI().Y * 4) / 4);
        free = free with { Y = free.Y + titleBar * scale, Height = free.Height - titleBar * scale };
        if (height * scale > free.Height)
        {
            const float most = 0.95f;
            scale = most * free.Height / height;
        }
        if (scale == 1) return;
        (width, height) = ((int)(width * scale), (int)(height * scale));
        Raylib.SetWindowSize(width, height);
        Raylib.SetWindowPosition((int)(free.Center.X - width / 2f), (int)(free.Center.Y - height / 2f));
    }

    /// <summary>The way from the canvas to the window's pixels: as large as will fit, in the middle.</summary>
    static Matrix3x2 FindView()
    {
        var window = new Vector2(Math.Max(1, Raylib.GetRenderWidth()), Math.Max(1, Raylib.GetRenderHeight()));
        var scale = MathF.Min(window.X / Canvas.DesignSize.X, window.Y / Canvas.DesignSize.Y);
        var corner = (window - Canvas.DesignSize * scale) / 2;
        return Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(MathF.Round(corner.X), MathF.Round(corner.Y));
    }

    void TakeScreenshot()
    {
        var frame = Raylib.LoadImageFromScreen();
        screenshot?.Invoke(frame);
        screenshot = null;
        Raylib.UnloadImage(frame);
    }
}
