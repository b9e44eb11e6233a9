using System.Diagnostics;
using System.Numerics;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>The game's window. Reads input, and shows the canvas as large as possible.</summary>
public sealed class Window : IDisposable
{
    /// <summary>The frame rate is limited to that of the screen, but never to less than this.</summary>
    const int MinFrameRateLimit = 60;
    /// <summary>The window's content counts as still after more than this many identical frames.</summary>
    const int StillFrameCount = 20;
    /// <summary>Identical frames are shown again after this time, because another window may have covered this one.</summary>
    static readonly TimeSpan maxFrameInterval = TimeSpan.FromSeconds(0.5);
    static readonly TimeSpan maxFirstFrameDelay = TimeSpan.FromSeconds(0.25);
    static readonly Color backgroundColor = "#2F8F6B";
    readonly TextureCache cache;
    readonly QuadBatch batch;
    readonly BackBuffer backBuffer;
    readonly InputReader inputReader = new();
    readonly CanvasRenderer renderer = new();
    readonly WindowIcon icon = new("icon");
    readonly EventQueue eventQueue;
    readonly TimeSpan minFrameTime;
    long frameStart = Stopwatch.GetTimestamp();
    long lastFrameEnd = Stopwatch.GetTimestamp(), lastShown;
    int identicalFrameCount;
    int frameWidth, frameHeight;
    /// <summary>The last size while the window was neither maximized, minimized nor in full screen.</summary>
    WindowSize normalSize;
    /// <summary>Whether the size has changed since the last frame, even if it has the previous value again.</summary>
    bool wasResized;
    /// <summary>Whether this is the first frame and the window was resized before it: graphics drivers apply the new size only after a
    /// frame.</summary>
    bool mustShowTwice;
    Painter? painter;
    Matrix3x2 view;
    Action<Raylib_cs.Image>? onFrameCaptured;
    MouseCursor cursor;

    /// <param name="lastSize">The size at the end of the last session. Ignored if it no longer fits the screen.</param>
    public Window(string title, int width = 540, int height = 960, WindowSize? lastSize = null)
    {
        MemoryCleanup.ConfigureAllocator();
        using var screen = Screen.Connect();
        // Loading a font takes long: do it on another thread while the window opens.
        Task.Run(() => new TextLayout(title, new()).Letters[0].Body!.Draw(1).Dispose());
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow | ConfigFlags.HiddenWindow);
        Screen.OpenWindow(width, height, title);
        Raylib.SetExitKey(KeyboardKey.Null);
        FitToScreen(screen, width, height, lastSize);
        normalSize = new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        if (lastSize is { IsMaximized: true }) Raylib.MaximizeWindow();
        // Graphics drivers apply a new size only after a frame: show an empty one while the window is hidden.
        Raylib.SwapScreenBuffer();
        eventQueue = EventQueue.Open();
        eventQueue.SetBackground(backgroundColor);
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        FillWithBackgroundColor();
        minFrameTime = TimeSpan.FromSeconds(1.0 / Math.Max(MinFrameRateLimit, Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor())));
        backBuffer = new();
        cache = new();
        batch = new();
        ReadSize();
    }

    /// <summary>The size to restore at the next start.</summary>
    public WindowSize Size => normalSize with { IsMaximized = Raylib.IsWindowMaximized() };

    public bool IsCloseRequested => Raylib.WindowShouldClose();
    public bool IsMinimized => Raylib.IsWindowMinimized();
    public bool IsFocused => Raylib.IsWindowFocused();
    /// <summary>Whether it is in full screen, which only the desktop knows.</summary>
    static bool CoversMonitor => Raylib.GetCurrentMonitor() is var monitor
        && Raylib.GetScreenWidth() >= Raylib.GetMonitorWidth(monitor) && Raylib.GetScreenHeight() >= Raylib.GetMonitorHeight(monitor);

    /// <summary>Whether the last frames were identical.</summary>
    public bool IsStill => identicalFrameCount > StillFrameCount;
    /// <summary>Seconds since the last frame began.</summary>
    public double SecondsSinceFrameStart => Stopwatch.GetElapsedTime(frameStart).TotalSeconds;
    /// <summary>Whether the frame rate is limited even without vertical synchronization.</summary>
    public bool IsFrameRateLimited { get; set; } = true;

    /// <summary>Whether only areas that have changed are drawn.</summary>
    internal bool DrawsOnlyChanges => backBuffer.IsPreserved;

    /// <summary>Whether the first picture or letter has been rasterized.</summary>
    public bool HasTextures => cache.HasTextures;

    /// <summary>Whether more memory may be used to keep pictures that are not shown.</summary>
    public bool KeepsUnusedPictures { set => cache.KeepsUnused = value; }

    /// <summary>Pixels per canvas unit of new textures.</summary>
    public float PictureScale => cache.Scale;

    /// <summary>Whether a picture or letter could not be drawn in the last frame, because its texture was not ready.</summary>
    public bool HasMissingTexture { get; private set; }

    /// <summary>Whether all requested pictures and letters are ready.</summary>
    public bool IsArtReady => cache.IsSettled;

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    /// <summary>Loads pictures in advance. <paramref name="scale"/> is the scale at which they will be shown.</summary>
    public PicturePreload Preload(IEnumerable<Picture> pictures, float scale = 1)
    {
        List<Artwork> artworks = [.. pictures.Select(picture => picture.Artwork)];
        foreach (var artwork in artworks) cache.Preload(artwork, scale, view.M11);
        return new(cache, artworks);
    }

    /// <summary>Loads the pictures of a node and its children in advance, also the blurred copies that continue a background.</summary>
    public PicturePreload Preload(Node node, float scale = 1)
    {
        List<Picture> pictures = [.. node.FindAll<Image>().Select(image => image.Picture)];
        return Preload([.. pictures, .. pictures.Where(picture => picture.IsBackground).Select(picture => picture.Blurred)], scale);
    }

    /// <summary>Loads the thumbnail of a scene synchronously, so that the first frame can show it. Also waits a short time for the pictures that are
    /// being loaded.</summary>
    public void PreloadNow(Picture thumbnail)
    {
        PollEvents();
        ReadSize();
        cache.PreloadNow(thumbnail.Artwork, view.M11);
        // It continues beside the canvas.
        cache.PreloadNow(thumbnail.Blurred.Artwork, view.M11);
        cache.FinishRequests(maxFirstFrameDelay);
    }

    /// <summary>Requests the missing textures of an active node and its children, except hidden canvases and those with a <see cref="Canvas.Layer"/>.
    /// Call it in each frame until it returns true: then all are ready.</summary>
    public bool TryLoadTextures(Node node) => painter is not null && renderer.TryLoadTextures(node, painter);

    /// <summary>Changes only the visible title. The desktop still recognizes the program by the title passed to the constructor.</summary>
    public void SetTitle(string title) => Raylib.SetWindowTitle(title);

    public void Minimize() => Raylib.MinimizeWindow();

    public void BringToFront()
    {
        if (IsMinimized) Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }

    /// <summary>Reads the input since the last call. Returns whether there was any, or the size of the window has changed.</summary>
    public bool ReadInput(FrameInput input)
    {
        Matrix3x2.Invert(view, out var toCanvas);
        return inputReader.Fill(input, toCanvas) | wasResized;
    }

    /// <summary>Starts a frame. The painter then draws in this window.</summary>
    public void Begin(Painter painter)
    {
        this.painter = painter;
        painter.HasMissingTexture = false;
        frameStart = Stopwatch.GetTimestamp();
        Raylib.BeginDrawing();
        ReadSize();
        backBuffer.Begin(frameWidth, frameHeight, wasResized);
        if (cache.Step(view.M11)) batch.RequireFullRedraw();
        mustShowTwice = wasResized && lastShown == 0;
        // Ignore a size in its first frame: the window may have been maximized, which is reported after the new size.
        if (!wasResized && !Raylib.IsWindowMaximized() && !IsMinimized && !CoversMonitor)
            normalSize = new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        wasResized = false;
        // The window may have grown since its size was read.
        if (!DrawsOnlyChanges) Clear();
        batch.Begin(frameWidth, frameHeight);
        painter.Begin(cache, batch, view, frameWidth, frameHeight, backgroundColor);
    }

    /// <summary>Changes the mouse cursor to match the control below it.</summary>
    public void SetCursor(Control? hovered)
    {
        var newCursor = hovered switch
        {
            TextField { Interactable: true } => MouseCursor.IBeam,
            { IsClickable: true } => MouseCursor.PointingHand,
            _ => MouseCursor.Default,
        };
        if (newCursor != cursor) Raylib.SetMouseCursor(cursor = newCursor);
    }

    /// <summary>Draws the frame, and shows it if necessary.</summary>
    public void End()
    {
        HasMissingTexture = painter is { HasMissingTexture: true };
        painter?.End();
        painter = null;
        identicalFrameCount = batch.End() ? 0 : identicalFrameCount + 1;
        if (identicalFrameCount == 0 && backBuffer.IsReplaced())
        {
            // The changes alone are not enough. Leave this frame out, and draw the next one completely.
            PollEvents();
            wasResized = true;
            return;
        }
        batch.Draw(DrawsOnlyChanges);
        if (mustShowTwice)
        {
            Raylib.SwapScreenBuffer();
            batch.Redraw();
        }
        if (onFrameCaptured is not null) CaptureFrame();
        backBuffer.End();
        Rlgl.DrawRenderBatchActive();
        if (identicalFrameCount == 0 || !DrawsOnlyChanges || Stopwatch.GetElapsedTime(lastShown) > maxFrameInterval)
        {
            backBuffer.Finish();
            eventQueue.ShowFrame(frameWidth, frameHeight, backBuffer.IsSoftwareRenderer);
            lastShown = Stopwatch.GetTimestamp();
        }
        if (HasTextures) icon.Step();
        // Limit the frame rate if vertical synchronization does not. Do not delay the first picture.
        var remaining = minFrameTime - Stopwatch.GetElapsedTime(lastFrameEnd);
        if (IsFrameRateLimited && HasTextures && remaining > TimeSpan.Zero) Thread.Sleep(remaining);
        lastFrameEnd = Stopwatch.GetTimestamp();
        PollEvents();
    }

    /// <summary>Waits for input in the window, at most this many seconds.</summary>
    public void Wait(double timeoutSeconds)
    {
        eventQueue.Wait(TimeSpan.FromSeconds(timeoutSeconds));
        PollEvents();
    }

    /// <summary>Draws the last frame again completely, without showing it.</summary>
    internal void Redraw() => batch.Redraw();

    /// <summary>Saves the current or next frame as a PNG file when it ends.</summary>
    public void TakeScreenshot(string path) => onFrameCaptured = frame => Raylib.ExportImage(frame, path);

    /// <summary>Adds the current or next frame to a film strip.</summary>
    public void TakeScreenshot(FilmStrip strip) => onFrameCaptured = strip.Add;

    public void Dispose()
    {
        batch.Dispose();
        cache.Dispose();
        Raylib.CloseWindow();
        GC.KeepAlive(eventQueue);
    }

    /// <summary>Keeps the window from being black until the first frame, which takes up to a second.</summary>
    static void FillWithBackgroundColor()
    {
        // Twice, because graphics drivers apply the size of a maximized window only after a frame.
        for (var i = 0; i < 2; i++)
        {
            Clear();
            Raylib.SwapScreenBuffer();
        }
    }

    /// <summary>Fills the back buffer with the background colour.</summary>
    static void Clear() => Raylib.ClearBackground(new(backgroundColor.R, backgroundColor.G, backgroundColor.B, byte.MaxValue));

    void PollEvents()
    {
        eventQueue.DelayEvents();
        Raylib.PollInputEvents();
        wasResized |= Raylib.IsWindowResized();
    }

    /// <summary>Gives the window its last size. If there is none that fits into the work area, scales the window by the scale factor of the desktop,
    /// but not beyond the work area.</summary>
    static void FitToScreen(Screen screen, int width, int height, WindowSize? lastSize)
    {
        // In pixels, if the scale factor of the desktop is 1.
        const float titleBarHeight = 32;
        var monitor = Raylib.GetCurrentMonitor();
        var available = new Rect(Raylib.GetMonitorPosition(monitor), new(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor)));
        if (available.Height == 0) return;
        if (WorkArea.Find(screen.Display) is { } workArea && available.IntersectsWith(workArea)) available = available.Intersect(workArea);
        // Rounded, because some screens report a factor slightly different from 1.
        var scale = Math.Max(1, MathF.Round(Raylib.GetWindowScaleDPI().Y * 4) / 4);
        var hasLastSize = lastSize?.FitsInto(available) == true;
        available = available with { Y = available.Y + titleBarHeight * scale, Height = available.Height - titleBarHeight * scale };
        if (hasLastSize) (width, height, scale) = (lastSize!.Value.Width, lastSize.Value.Height, 1);
        else if (height * scale > available.Height)
        {
            const float heightFraction = 0.95f;
            scale = heightFraction * available.Height / height;
        }
        if (scale == 1 && !hasLastSize) return;
        (width, height) = ((int)(width * scale), (int)(height * scale));
        Raylib.SetWindowSize(width, height);
        Raylib.SetWindowPosition((int)(available.Center.X - width / 2f), (int)(available.Center.Y - height / 2f));
    }

    /// <summary>Reads the size of the window. The canvas will be as large as possible in it, and centred.</summary>
    void ReadSize()
    {
        (frameWidth, frameHeight) = eventQueue.GetWindowSize();
        var size = new Vector2(Math.Max(1, frameWidth), Math.Max(1, frameHeight));
        var scale = MathF.Min(size.X / Canvas.DesignSize.X, size.Y / Canvas.DesignSize.Y);
        var corner = (size - Canvas.DesignSize * scale) / 2;
        view = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(MathF.Round(corner.X), MathF.Round(corner.Y));
    }

    void CaptureFrame()
    {
        var frame = Raylib.LoadImageFromScreen();
        onFrameCaptured?.Invoke(frame);
        onFrameCaptured = null;
        Raylib.UnloadImage(frame);
    }
}
