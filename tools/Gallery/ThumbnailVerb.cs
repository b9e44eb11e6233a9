using SkiaSharp;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>Writes a thumbnail of each background scene. The splash screen shows it until the scene is rendered.</summary>
static class ThumbnailVerb
{
    const int Width = 168, Quality = 27;

    public static int Run(string[] args)
    {
        var totalBytes = 0L;
        foreach (var place in Scenery.LevelPlaces.Concat([Scenery.Garden, SeasonScenery.WinterGarden, SeasonScenery.EasterGarden]))
            totalBytes += Write($"{place.Name}.webp", Draw(place));
        Console.WriteLine($"{totalBytes / 1024} KB in assets/art/scenes");
        return 0;
    }

    static int Write(string name, byte[] content)
    {
        File.WriteAllBytes($"assets/art/scenes/{name}", content);
        return content.Length;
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
