using SkiaSharp;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Writes a small copy of each background scene beside its drawing. The game begins with such a copy, because the drawing itself takes
/// longer to render.</summary>
static class ThumbnailVerb
{
    const int Width = 168, Quality = 27;

    public static int Run(string[] args)
    {
        var totalBytes = 0L;
        foreach (var place in Scenery.LevelPlaces.Concat([Scenery.Garden, SeasonScenery.WinterGarden, SeasonScenery.EasterGarden]))
        {
            var path = $"assets/art/scenes/{place.Name}.webp";
            File.WriteAllBytes(path, Draw(place));
            totalBytes += new FileInfo(path).Length;
        }
        Console.WriteLine($"{totalBytes / 1024} KB in assets/art/scenes");
        return 0;
    }

    static byte[] Draw(Place place)
    {
        var picture = Picture.Find($"scenes/{place.Name}");
        var scale = Width / Canvas.DesignSize.X;
        using var surface = SKSurface.Create(new SKImageInfo(Width, (int)MathF.Round(Canvas.DesignSize.Y * scale)));
        surface.Canvas.Scale(scale);
        ((PictureArtwork)picture.Artwork).Paint(surface.Canvas);
        return surface.Snapshot().Encode(SKEncodedImageFormat.Webp, Quality).ToArray();
    }
}
