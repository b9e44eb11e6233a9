using Raylib_cs;

namespace Trillium.Engine;

/// <summary>The small picture by which one finds the window. The first drawing takes longest, so this one is made while the window opens.</summary>
sealed unsafe class Icon(string picture)
{
    const int Side = 128;
    Task<Raster>? drawing = Task.Run(() => Draw(picture));

    /// <summary>Hands the icon to the window once it is drawn.</summary>
    public void Step()
    {
        if (drawing is not { IsCompletedSuccessfully: true }) return;
        using var raster = drawing.Result;
        drawing = null;
        fixed (byte* pixels = raster.ToStraightAlpha())
        {
            Raylib.SetWindowIcon(new()
            {
                Data = pixels, Width = raster.Width, Height = raster.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
            });
        }
    }

    static Raster Draw(string name)
    {
        var picture = Picture.Find(name);
        return picture.Artwork.Draw(Side / picture.Size.X);
    }
}
