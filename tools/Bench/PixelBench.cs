using Raylib_cs;
using Trillium.Engine;
using Trillium.Levels;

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
        var (sheets, unlike) = BringTogether();
        yield return Measure.AtMost("pixels: sheets on which all kinds of tiles lie", sheets, 1);
        yield return Measure.AtMost("pixels: tiles unlike their drawing there", unlike, 0);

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

    /// <summary>Has the pictures of all tiles made, for which the first sheets are too small, and compares each with its drawing once they were
    /// brought together.</summary>
    static (int Sheets, int Unlike) BringTogether()
    {
        const float scale = 0.5f;
        using var cache = new TextureCache();
        var artworks = new LevelDatabase(Content.Folder).Tiles.Select(kind => Picture.Find(kind.Icon).Artwork).ToList();
        List<CachedTexture?> textures;
        do
        {
            textures = [.. artworks.Select(artwork => cache.Find(artwork, scale, scale, isFleeting: false))];
            cache.Step(scale, switches: int.MaxValue);
        }
        while (!cache.IsDone);
        return (textures.Select(texture => texture!.Atlas).Distinct().Count(), textures.Count(texture => !IsLikeDrawn(texture!)));
    }

    static bool IsLikeDrawn(CachedTexture texture)
    {
        var (atlas, slot) = (texture.Atlas!, texture.Slot);
        using var raster = texture.Artwork.Draw(texture.Scale);
        var pixels = (uint*)Rlgl.ReadTexturePixels(atlas.Texture, atlas.Width, atlas.Height, PixelFormat.UncompressedR8G8B8A8);
        var isSame = (raster.Width, raster.Height) == (slot.Width, slot.Height);
        for (var row = 0; isSame && row < slot.Height; row++)
            isSame = new Span<uint>(pixels + (slot.Y + row) * atlas.Width + slot.X, slot.Width).SequenceEqual(new((uint*)raster.Row(row), slot.Width));
        Raylib.MemFree(pixels);
        return isSame;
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
