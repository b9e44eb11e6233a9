using SkiaSharp;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DrawingTests
{
    /// <summary>Larger pictures are scenery, which continues beyond its edges.</summary>
    const float MaxSize = 600;
    /// <summary>The tip of an outline may exceed the edge by this many pixels: nobody sees it.</summary>
    const int MaxCutPixels = 12;

    /// <summary>These end where another picture continues or covers them.</summary>
    static readonly string[] joinedPictures =
    [
        "holiday/christmas-tree", "pass/walked", "picnic/badge-stand", "seasons/winter/tab-chosen", "weekly/leaf-3", "weekly/leaf-4",
    ];

    [Fact]
    public void Small_drawings_are_not_cut_off_at_their_edges()
    {
        var pictures = Picture.FindAll("").Where(picture => picture.Size.X <= MaxSize && picture.Size.Y <= MaxSize).ToArray();
        Assert.NotEmpty(pictures);
        Assert.Empty(pictures.ExceptBy(joinedPictures, picture => picture.Name).AsParallel().Where(IsCutOff).Select(picture => picture.Name));
    }

    /// <summary>Draws the picture with a margin, and looks for solid pixels in the margin along each edge.</summary>
    static bool IsCutOff(Picture picture)
    {
        const int margin = 3, distance = 2, minAlpha = 110;
        int width = (int)MathF.Ceiling(picture.Size.X), height = (int)MathF.Ceiling(picture.Size.Y);
        using var drawing = SvgReader.Load(Path.Combine(Content.Folder, "art", $"{picture.Name}.svg"), part: null);
        using var bitmap = new SKBitmap(width + 2 * margin, height + 2 * margin);
        using var canvas = new SKCanvas(bitmap);
        canvas.Translate(margin, margin);
        canvas.DrawPicture(drawing.Picture);
        return CountSolid(width, x => (x, -distance)) > MaxCutPixels || CountSolid(width, x => (x, height + distance - 1)) > MaxCutPixels
            || CountSolid(height, y => (-distance, y)) > MaxCutPixels || CountSolid(height, y => (width + distance - 1, y)) > MaxCutPixels;

        int CountSolid(int length, Func<int, (int X, int Y)> getPosition) =>
            Enumerable.Range(0, length).Select(getPosition).Count(at => bitmap.GetPixel(at.X + margin, at.Y + margin).Alpha > minAlpha);
    }
}
