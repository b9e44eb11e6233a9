using Raylib_cs;

namespace Trillium.Engine;

/// <summary>The icon of the window.</summary>
sealed unsafe class WindowIcon(string picture)
{
    const int Side = 128;
    Task<Raster>? drawing;
    bool isShown;

    /// <summary>Call it after each frame. Sets the icon when it has been drawn.</summary>
    public void Step()
    {
        drawing ??= Task.Run(() => Draw(picture));
        if (isShown || !drawing.IsCompletedSuccessfully) return;
        isShown = true;
        using var raster = drawing.Result;
        fixed (byte* pixels = raster.ToStraightAlpha())
        {
            Raylib.SetWindowIcon(new()
            {
                Data = pixels, Width = raster.Width, Height = raster.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
            });
        }
    }

    static Raster Draw(string picture)
    {
        var found = Picture.Find(picture);
        return found.Artwork.Draw(Side / found.Size.X);
    }
}
