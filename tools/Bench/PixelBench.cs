using System.Numerics;
using Raylib_cs;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Checks what the window shows: partial redraws must look like complete ones, and no texture may be missing or wrong.</summary>
static unsafe class PixelBench
{
    const int LastLevel = 6;
    /// <summary>Number of frames at each window size.</summary>
    const int FramesPerSize = 200;
    /// <summary>The scale limits the memory of a texture cache. This one is so small that the cache merges its atlases.</summary>
    const float ScaleForMerging = 0.05f;
    /// <summary>How much the average colour may differ between the canvas and what is beside it, from 0 to 255.</summary>
    const double MaxColorStep = 10;
    static readonly (int Width, int Height)[] windowSizes = [(540, 960), (700, 800), (405, 720)];

    public static IEnumerable<Metric> Run()
    {
        using var window = new Window("Trillium") { IsFrameRateLimited = false };
        var (atlasCount, wrongPictureCount) = TestAtlasRepacking();
        yield return Metric.AtMost("pixels: texture atlases for many kinds of tiles", atlasCount, 2);
        yield return Metric.AtMost("pixels: wrong pictures in these atlases", wrongPictureCount, 0);
        yield return Metric.AtMost("pixels: pictures evicted while visible", CountLostPictures(arePreloaded: false), 0);
        yield return Metric.AtMost("pixels: preloaded pictures evicted too early", CountLostPictures(arePreloaded: true), 0);

        yield return Metric.AtMost("pixels: wrong colours in a known scene", CountWrongColors(window), 0);

        yield return Metric.AtMost("pixels: wrong points while a large area moves", CountTornPoints(window), 0);

        yield return Metric.AtMost("pixels: frames without a newly uncovered area", CountLateFrames(window), 0);
        yield return Metric.AtMost("pixels: frames that use released textures", UsesReleasedTextures(window) ? 1 : 0, 0);
        yield return Metric.AtMost("pixels: frames with gaps while the window is resized", CountResizeGaps(window), 0);
        yield return Metric.AtMost("pixels: frames that are black or out of place while the window grows", CountShiftedFrames(window), 0);
        yield return Metric.AtMost("pixels: pictures reported as ready too early", IsPreloadReliable() ? 0 : 1, 0);
        yield return Metric.AtMost("pixels: 3D renderers not reused in the next frame", IsSpaceRendererReused() ? 0 : 1, 0);

        foreach (var metric in SpacePixelBench.Run(window)) yield return metric;

        foreach (var isTall in new[] { false, true })
            yield return Metric.AtMost($"pixels: step in colour at the edge of the canvas, {(isTall ? "tall" : "wide")}",
                new[] { Scenery.Glade, Scenery.Lighthouse with { Light = Scenery.Lighthouse.RepeatLight } }
                    .Max(place => MeasureColorStep(window, place, isTall)), MaxColorStep);
        yield return Metric.AtMost("pixels: window sizes with a wrong mouse position",
            windowSizes.Count(size => !IsMouseAccurate(window, size)), 0);

        int frameCount = 0, comparedCount = 0, wrongCount = 0;
        using var player = new SimulatedPlayer(window: window);
        player.Drawn += () =>
        {
            // Skip the frame in which the size changes.
            if (window.DrawsOnlyChanges && frameCount % FramesPerSize > 0)
            {
                comparedCount++;
                if (!MatchesFullRedraw(window)) wrongCount++;
            }
            if (++frameCount % FramesPerSize > 0) return;
            var (width, height) = windowSizes[frameCount / FramesPerSize % windowSizes.Length];
            Raylib.SetWindowSize(width, height);
        };
        player.PlayTo(LastLevel);
        yield return Metric.AtLeast("pixels: frames of which only changes were redrawn", comparedCount, 500);
        yield return Metric.AtMost("pixels: of these, different from a complete redraw", wrongCount, 0);
    }

    /// <summary>Fills several texture atlases, then shrinks half of the pictures. Returns the final number of atlases and of wrong
    /// pictures.</summary>
    static (int AtlasCount, int WrongCount) TestAtlasRepacking()
    {
        const float large = 0.5f, small = 0.25f;
        const int pictureCount = 192, framesUntilRelease = 700;
        using var cache = new TextureCache();
        var artworks = FindTileArtworks(pictureCount);
        List<CachedTexture?> textures = [];
        foreach (var scaleAtOddIndexes in new[] { large, small })
            for (var frame = 0; frame < framesUntilRelease || !cache.IsSettled; frame++)
            {
                textures = [.. artworks.Select((artwork, i) => (i % 2 == 0 ? large : scaleAtOddIndexes) is var scale
                    ? cache.FindOrRequest(artwork, scale, scale, isTransient: false) : null)];
                cache.Step(ScaleForMerging);
            }
        return (textures.Select(texture => texture!.Atlas).Distinct().Count(), textures.Count(texture => !MatchesOriginal(texture!)));
    }

    /// <summary>Evicts small pictures, so that the cache tries to move large ones into gaps that are too small for them. Returns how many of the
    /// large pictures were lost, although they were visible or had been preloaded shortly before.</summary>
    static int CountLostPictures(bool arePreloaded)
    {
        const float scale = 0.25f;
        const int smallPictureCount = 300, largePictureCount = 14, framesUntilCleanup = 100, frameCount = 200;
        using var cache = new TextureCache();
        var small = FindTileArtworks(smallPictureCount);
        var large = Scenery.LevelPlaces.Take(largePictureCount).Select(place => Picture.Find($"scenes/{place.Name}").Artwork).ToList();
        if (arePreloaded) large.ForEach(artwork => cache.Preload(artwork, 1, scale));
        var visible = arePreloaded ? [] : large;
        ShowFrame([.. small, .. visible]);
        cache.FinishRequests(TimeSpan.FromMinutes(1));
        while (!cache.IsSettled) ShowFrame([.. small, .. visible]);
        var lostCount = 0;
        for (var frame = 0; frame < frameCount; frame++)
        {
            // Changing this property causes a cleanup.
            if (frame == framesUntilCleanup) cache.KeepsUnused = false;
            lostCount += ShowFrame(visible);
        }
        return lostCount + ShowFrame(large);

        // Returns the number of missing pictures.
        int ShowFrame(List<Artwork> artworks)
        {
            var missingCount = artworks.Count(artwork => cache.FindOrRequest(artwork, scale, scale, isTransient: false) is null);
            cache.Step(ScaleForMerging);
            return missingCount;
        }
    }

    static List<Artwork> FindTileArtworks(int count) =>
        [.. new LevelDatabase(Content.Folder).Tiles.Take(count).Select(kind => Picture.Find(kind.Icon).Artwork)];

    /// <summary>Loads a picture while the window's size changes. Returns whether it can be drawn as soon as the cache reports it as ready.</summary>
    static bool IsPreloadReliable()
    {
        const float oldScale = 0.5f, newScale = 0.4f;
        using var cache = new TextureCache();
        var artwork = Picture.Find("scenes/garden").Artwork;
        cache.Step(oldScale);
        cache.Preload(artwork, 1, oldScale);
        do cache.Step(newScale);
        while (!cache.IsPreloaded(artwork));
        return cache.FindOrRequest(artwork, newScale, newScale, isTransient: false) is not null;
    }

    static bool MatchesOriginal(CachedTexture texture)
    {
        var (atlas, slot) = (texture.Atlas!, texture.Slot);
        using var raster = texture.Artwork.Draw(texture.Scale);
        var pixels = (uint*)Rlgl.ReadTexturePixels(atlas.Texture, atlas.Width, atlas.Height, PixelFormat.UncompressedR8G8B8A8);
        var isSame = (raster.Width, raster.Height) == (slot.Width, slot.Height);
        for (var row = 0; isSame && row < slot.Height; row++)
            isSame = new Span<uint>(pixels + (slot.Y + row) * atlas.Width + slot.X, slot.Width)
                .SequenceEqual(new((uint*)raster.GetRow(row), slot.Width));
        Raylib.MemFree(pixels);
        return isSame;
    }

    /// <summary>Draws squares that are clipped, tinted or covered. Returns the number of points with a wrong colour.</summary>
    static int CountWrongColors(Window window)
    {
        const int side = 100;
        Engine.Color red = "#FF0000", blue = "#0000FF", grey = "#808080", black = "#000000";
        static T Place<T>(int column, T box) where T : Box
        {
            (box.Anchor, box.Pivot, box.Position, box.Size) = (Anchor.TopLeft, default, new(column * side, 0), new(side));
            return box;
        }
        var game = new Game();
        game.Root.Add(new Canvas
        {
            Children =
            [
                new Fill { Anchor = Anchor.Fill },
                // The white background must look grey through this picture.
                new Engine.Image("scenes/garden") { Anchor = Anchor.Fill, Size = default, IsOpaque = true, Tint = black, Alpha = 0.5f },
                new Fill { Size = new(Canvas.DesignSize.X, side), Pivot = new(0.5f, 0), Tint = black },
            ],
        });
        game.Root.Add(new Canvas
        {
            Children =
            [
                Place(0, new Box { ClipsChildren = true, Children = [new Fill { Anchor = Anchor.Center, Size = new(5 * side, side), Tint = red }] }),
                Place(2, new Fill { Tint = blue }),
                Place(3, new Box { Light = grey, Children = [Place(0, new Fill())] }),
                Place(4, new Box { Alpha = 0.5f, Children = [Place(0, new Fill())] }),
            ],
        });
        game.Root.Add(new Canvas { IsSorted = true, Children = [Place(5, new Box { Alpha = 0.5f, Children = [Place(0, new Fill { Order = 1 })] })] });
        foreach (var tint in new[] { red, blue }) game.Root.Add(new Canvas { Layer = 3, Children = [Place(6, new Fill { Tint = tint })] });
        var gauge = Place(7, new Gauge("level/tile", Reveal.Clockwise) { Progress = 0.75f });
        game.Root.Add(new Canvas { Children = [gauge] });
        var loop = new WindowLoop(game, window);
        do loop.Step(InputSimulator.FrameSeconds);
        while (!window.IsArtReady);
        window.Redraw();
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        var pixels = Rlgl.ReadScreenPixels(width, height);
        var scale = width / Canvas.DesignSize.X;
        (float X, float Y, Engine.Color Expected)[] points =
        [
            (0.5f, 0.5f, red), (1.5f, 0.5f, black), (2.5f, 0.5f, blue), (3.5f, 0.5f, grey), (4.5f, 0.5f, grey), (5.5f, 0.5f, grey),
            (6.5f, 0.5f, blue),
            (7.3f, 0.3f, black), (0.5f, 2.5f, grey),
        ];
        bool HasColor(float x, float y, Engine.Color color)
        {
            var pixel = pixels + ((int)(y * side * scale) * width + (int)(x * side * scale)) * 4;
            return Math.Abs(pixel[0] - color.R) + Math.Abs(pixel[1] - color.G) + Math.Abs(pixel[2] - color.B) < 9;
        }
        var wrongCount = points.Count(point => !HasColor(point.X, point.Y, point.Expected)) + (HasColor(7.3f, 0.7f, black) ? 1 : 0);
        Raylib.MemFree(pixels);
        return wrongCount;
    }

    /// <summary>Shows a place in a wide or tall window, dimmed and below a veil that covers most of the canvas. Returns how much the average colour
    /// differs between neighbouring columns or rows at the edges of the canvas.</summary>
    static double MeasureColorStep(Window window, Place place, bool isTall)
    {
        // In the wide window, the canvas is 364.5 pixels wide. In the last half of a pixel, a thin line could appear.
        var (width, height) = isTall ? (405, 1000) : (1002, 648);
        int[] edges = isTall ? [140, 860] : [319, 683, 684];
        Raylib.SetWindowSize(width, height);
        var game = new Game();
        var veil = new Fill { Anchor = Anchor.Fill, Position = isTall ? new(-100, 0) : new(0, -100), Tint = "#FFFBE84D" };
        game.Root.Add(new Canvas { Children = [new PlaceView(place, hasAnimal: false), veil, new Dimmer()] });
        var loop = new WindowLoop(game, window);
        do loop.Step(InputSimulator.FrameSeconds);
        while (!window.IsArtReady);
        window.Redraw();
        var pixels = Rlgl.ReadScreenPixels(width, height);
        var step = edges.Max(edge => Enumerable.Range(0, 3).Max(channel =>
            Math.Abs(Enumerable.Range(0, isTall ? width : height).Average(i => isTall
                ? GetValue(i, edge, channel) - GetValue(i, edge - 1, channel)
                : GetValue(edge, i, channel) - GetValue(edge - 1, i, channel)))));
        Raylib.MemFree(pixels);
        return step;

        int GetValue(int x, int y, int channel) => pixels[(y * width + x) * 4 + channel];
    }

    /// <summary>Moves a large area with a gradient partly out of the window. Returns the number of points with a wrong colour.</summary>
    static int CountTornPoints(Window window)
    {
        const int steps = 8;
        var game = new Game();
        var area = new ShadedArea { Anchor = Anchor.Center, Pivot = new(0.5f, 0.93f), Size = new(1900, 2800) };
        game.Root.Add(new Canvas { Children = [new Fill { Anchor = Anchor.Fill, Tint = "#FF0000" }, area] });
        var loop = new WindowLoop(game, window);
        var tornCount = 0;
        for (var step = 0; step < steps; step++)
        {
            (area.Position, area.Rotation) = (new(0, -120 * step), 7 * step);
            loop.Step(InputSimulator.FrameSeconds);
            window.Redraw();
            int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
            var pixels = Rlgl.ReadScreenPixels(width, height);
            for (var y = 5; y < height; y += 20)
            {
                for (var x = 5; x < width; x += 20)
                {
                    var offset = area.ToLocal(new Vector2(x + 0.5f, y + 0.5f) * (Canvas.DesignSize.X / width)) / area.Size + area.Pivot;
                    // Ignore the edges of the area, which are blended with the background.
                    if (Vector2.Clamp(offset, new(0.01f), new(0.99f)) == offset
                        && Math.Abs(pixels[(y * width + x) * 4] - offset.Y * 255) > 3) tornCount++;
                }
            }
            Raylib.MemFree(pixels);
        }
        return tornCount;
    }

    /// <summary>Covers an area with a picture and uncovers it, several times. Returns how often the area was missing in the next frame.</summary>
    static int CountLateFrames(Window window)
    {
        const int trials = 25;
        var game = new Game();
        game.Root.Add(new Canvas { Children = [new ShadedArea { Anchor = Anchor.Fill, Size = default }] });
        var cover = new Engine.Image("scenes/garden") { Anchor = Anchor.Fill, Size = default, IsOpaque = true };
        game.Root.Add(new Canvas { Layer = 1, Children = [cover] });
        var loop = new WindowLoop(game, window);
        do loop.Step(InputSimulator.FrameSeconds);
        while (!window.IsArtReady);
        var lateCount = 0;
        for (var framesToWait = 1; framesToWait <= trials; framesToWait++)
        {
            for (var i = 0; i < framesToWait; i++) loop.Step(InputSimulator.FrameSeconds);
            cover.Alpha = 0;
            loop.Step(InputSimulator.FrameSeconds);
            window.Redraw();
            var pixels = Rlgl.ReadScreenPixels(1, Raylib.GetRenderHeight());
            if (pixels[0] > 3) lateCount++;
            Raylib.MemFree(pixels);
            cover.Alpha = 1;
        }
        return lateCount;
    }

    /// <summary>Resizes the window back and forth. Returns the number of frames in which a picture was missing.</summary>
    static int CountResizeGaps(Window window)
    {
        const int maxFrames = 60, frameIncrement = 3;
        var game = new Game();
        game.Root.Add(new Canvas
        {
            Children =
            [
                new Engine.Image("scenes/garden") { Anchor = Anchor.Fill, Size = default }, new Engine.Image("level/tile"),
                // Its texture has the same size in all windows.
                new Engine.Image("scenes/garden") { Picture = Picture.Find("scenes/garden").Blurred },
            ],
        });
        var loop = new WindowLoop(game, window);
        Raylib.SetWindowSize(windowSizes[0].Width, windowSizes[0].Height);
        do loop.Step(InputSimulator.FrameSeconds);
        while (!window.IsArtReady);
        var gapCount = 0;
        for (var frames = 1; frames <= maxFrames; frames += frameIncrement)
        {
            foreach (var (width, height) in windowSizes[1..])
            {
                Raylib.SetWindowSize(width, height);
                for (var i = 0; i < frames; i++) Step();
            }
            Raylib.SetWindowSize(windowSizes[0].Width, windowSizes[0].Height);
            do Step();
            while (!window.IsArtReady);
        }
        return gapCount;

        void Step()
        {
            loop.Step(InputSimulator.FrameSeconds);
            if (window.HasMissingTexture) gapCount++;
        }
    }

    /// <summary>Makes the window higher while a frame is drawn, and then between two frames, several times. Returns how often the next frame shown
    /// does not fill the window.</summary>
    static int CountShiftedFrames(Window window)
    {
        const int trialCount = 5, growth = 100, framesUntilPreserved = 20;
        var resizeTime = TimeSpan.FromMilliseconds(50);
        var (width, height) = windowSizes[0];
        var path = Path.Combine(Path.GetTempPath(), $"{Path.GetRandomFileName()}.png");
        var fill = new Fill { Anchor = Anchor.Fill };
        var game = new Game();
        game.Root.Add(new Canvas { Children = [fill] });
        var loop = new WindowLoop(game, window);
        var shiftedCount = 0;
        for (var trial = 0; trial < trialCount; trial++)
        {
            Raylib.SetWindowSize(width, height);
            fill.Tint = Engine.Color.White;
            for (var frame = 0; frame < framesUntilPreserved; frame++) loop.Step(InputSimulator.FrameSeconds);
            // A graphics card can use another back buffer for each frame, so that the last one cannot be read.
            if (!window.DrawsOnlyChanges) continue;
            game.Post(() =>
            {
                fill.Tint = "#FF0000";
                Raylib.SetWindowSize(width, height + growth);
                // A window manager needs some time to do so.
                Thread.Sleep(resizeTime);
            });
            window.TakeScreenshot(path);
            // The first of these frames is not shown.
            for (var frame = 0; frame < 2; frame++) loop.Step(InputSimulator.FrameSeconds);
            var shown = Raylib.LoadImage(path);
            if (shown.Height != height + growth || Raylib.GetImageColor(shown, 0, 0).R != byte.MaxValue
                || Raylib.GetImageColor(shown, 0, shown.Height - 1).R != byte.MaxValue) shiftedCount++;
            Raylib.UnloadImage(shown);
            File.Delete(path);

            Raylib.SetWindowSize(width, height + 2 * growth);
            Thread.Sleep(resizeTime);
            loop.Step(InputSimulator.FrameSeconds);
            var column = Rlgl.ReadScreenPixels(1, height + 2 * growth);
            // The highest pixel.
            if (column[0] != byte.MaxValue) shiftedCount++;
            Raylib.MemFree(column);
        }
        return shiftedCount;
    }

    /// <summary>Resizes the window, which releases textures. Returns true if the window is not redrawn completely afterwards.</summary>
    static bool UsesReleasedTextures(Window window)
    {
        var game = new Game();
        game.Root.Add(new Canvas { Children = [new Fill { Anchor = Anchor.Fill }, new Engine.Image("level/tile") { Anchor = Anchor.Center }] });
        var loop = new WindowLoop(game, window);
        do loop.Step(InputSimulator.FrameSeconds);
        while (!window.IsArtReady);
        Raylib.SetWindowSize(windowSizes[^1].Width, windowSizes[^1].Height);
        do loop.Step(InputSimulator.FrameSeconds);
        while (window.IsArtReady);
        do
        {
            Raylib.ClearBackground(Raylib_cs.Color.Black);
            loop.Step(InputSimulator.FrameSeconds);
        }
        while (!window.IsArtReady);
        var corner = Rlgl.ReadScreenPixels(1, 1);
        var isRedrawn = corner[0] > 0;
        Raylib.MemFree(corner);
        return !isRedrawn;
    }

    /// <summary>Whether the renderer of 3D scenes is reused in the next frame.</summary>
    static bool IsSpaceRendererReused()
    {
        const float scale = 0.5f;
        using var cache = new TextureCache();
        var spacePainter = cache.GetOrCreateSpacePainter(scale);
        cache.Step(scale);
        return cache.GetOrCreateSpacePainter(scale) == spacePainter;
    }

    /// <summary>Whether a mouse pointer in the middle of a window of this size is reported in the middle of the canvas.</summary>
    static bool IsMouseAccurate(Window window, (int Width, int Height) size)
    {
        Raylib.SetWindowSize(size.Width, size.Height);
        var loop = new WindowLoop(new Game(), window);
        var input = new FrameInput();
        for (var i = 0; i < 20; i++)
        {
            Raylib.SetMousePosition(size.Width / 2, size.Height / 2);
            loop.Step(InputSimulator.FrameSeconds);
        }
        window.ReadInput(input);
        return input.Fingers is [var mouse] && Vector2.Distance(mouse.Position, Canvas.DesignSize / 2) < 4;
    }

    static bool MatchesFullRedraw(Window window)
    {
        int width = Raylib.GetRenderWidth(), height = Raylib.GetRenderHeight();
        var partialRedraw = Rlgl.ReadScreenPixels(width, height);
        // Overwrite the previous frame, so that areas missing in the complete redraw are noticed.
        Raylib.ClearBackground(Raylib_cs.Color.Magenta);
        window.Redraw();
        var fullRedraw = Rlgl.ReadScreenPixels(width, height);
        var isSame = new Span<uint>(partialRedraw, width * height).SequenceEqual(new(fullRedraw, width * height));
        Raylib.MemFree(partialRedraw);
        Raylib.MemFree(fullRedraw);
        return isSame;
    }

    /// <summary>A vertical gradient from black to white.</summary>
    sealed class ShadedArea : Box
    {
        protected internal override void Draw(Painter painter) => painter.Fill(Area, "#000000", "#FFFFFF");
    }
}
