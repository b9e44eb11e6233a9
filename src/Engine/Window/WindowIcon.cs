using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Draws the icon of the window on another thread, and then sets it.</summary>
sealed unsafe class WindowIcon(string pictureName)
{
    const int Side = 128;
    Task<Raster>? drawing;
    bool isShown;

    /// <summary>Call it after each frame. Sets the icon when it has been drawn.</summary>
    public void Step()
    {
        drawing ??= Task.Run(() => Draw(pictureName));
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

    static Raster Draw(string pictureName)
    {
        var picture = Picture.Find(pictureName);
        return picture.Artwork.Draw(Side / picture.Size.X);
    }
}
