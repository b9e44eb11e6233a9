using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A picture drained of its colours: what was dark becomes a soft green-grey, what was light stays light.</summary>
sealed class GreyArtwork(PictureArtwork picture) : Artwork
{
    static readonly float[] drained = [.. Shade(0.2f, 0.75f), .. Shade(0.4f, 0.57f), .. Shade(0.33f, 0.6f), 0, 0, 0, 1, 0];

    public override Raster Draw(float scale) => new(picture.Area, scale, canvas =>
    {
        using var filter = SKColorFilter.CreateColorMatrix(drained);
        using var paint = new SKPaint { ColorFilter = filter };
        canvas.SaveLayer(paint);
        picture.Paint(canvas);
        canvas.Restore();
    });

    /// <summary>A colour of the result: this much of it in the dark, and this much more where the picture is bright.</summary>
    static float[] Shade(float dark, float more) => [0.3f * more, 0.59f * more, 0.11f * more, 0, dark];
}
