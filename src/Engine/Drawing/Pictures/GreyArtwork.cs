using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A picture without its colours: dark parts become greenish grey, light parts stay light.</summary>
sealed class GreyArtwork(PictureArtwork picture) : Artwork
{
    static readonly float[] colorMatrix = [.. CreateRow(0.2f, 0.75f), .. CreateRow(0.4f, 0.57f), .. CreateRow(0.33f, 0.6f), 0, 0, 0, 1, 0];

    public override Raster Draw(float scale) => new(picture.Area, scale, canvas =>
    {
        using var filter = SKColorFilter.CreateColorMatrix(colorMatrix);
        using var paint = new SKPaint { ColorFilter = filter };
        canvas.SaveLayer(paint);
        picture.Paint(canvas);
        canvas.Restore();
    });

    /// <summary>Returns a row of the colour matrix, given the result for black and how much higher the result for white is.</summary>
    static float[] CreateRow(float dark, float difference) => [0.3f * difference, 0.59f * difference, 0.11f * difference, 0, dark];
}
