using SkiaSharp;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Writes the game's icon as an ICO file with one picture for each size.</summary>
static class IconFile
{
    static readonly int[] sides = [16, 24, 32, 48, 64, 128, 256];

    public static int Run(string[] args)
    {
        if (args is not [var path]) throw new UsageException("Name the file to write.");
        var pictures = sides.Select(Draw).ToArray();
        using var file = new BinaryWriter(File.Create(path));
        const short reserved = 0, iconType = 1, planes = 1, bitsPerPixel = 32;
        const int headerSize = 6, entrySize = 16;
        file.Write(reserved);
        file.Write(iconType);
        file.Write((short)sides.Length);
        var pictureStart = headerSize + entrySize * sides.Length;
        foreach (var (side, picture) in sides.Zip(pictures))
        {
            // 256 does not fit into a byte, and is written as 0.
            file.Write((byte)side);
            file.Write((byte)side);
            file.Write(reserved);
            file.Write(planes);
            file.Write(bitsPerPixel);
            file.Write(picture.Length);
            file.Write(pictureStart);
            pictureStart += picture.Length;
        }
        foreach (var picture in pictures) file.Write(picture);
        return 0;
    }

    static byte[] Draw(int side)
    {
        var picture = Picture.Find("icon");
        using var surface = SKSurface.Create(new SKImageInfo(side, side));
        surface.Canvas.Scale(side / picture.Size.X);
        ((PictureArtwork)picture.Artwork).Paint(surface.Canvas);
        return surface.Snapshot().Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
