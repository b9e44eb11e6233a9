using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A picture out of focus, in its own colours or in a deep tone. Few pixels are enough for it, at any size.</summary>
sealed class BlurredArtwork(PictureArtwork picture, Vector2 size, DeepTone? tone = null) : Artwork
{
    const float MostPixels = 240;
    const float Blur = 0.01f, DeepBlur = 0.05f;

    public override Raster Draw(float scale)
    {
        var longest = MathF.Max(size.X, size.Y);
        var blur = longest * (tone is null ? Blur : DeepBlur);
        return new(new(Vector2.Zero, size), MathF.Min(scale, MostPixels / longest), canvas =>
        {
            using var filter = SKImageFilter.CreateBlur(blur, blur, SKShaderTileMode.Clamp);
            using var colors = tone is null ? null : DeepTone.Strengthen(tone.Saturation);
            using var paint = new SKPaint { ImageFilter = filter, ColorFilter = colors };
            canvas.ClipRect(new(0, 0, size.X, size.Y));
            canvas.SaveLayer(paint);
            picture.Paint(canvas);
            canvas.Restore();
            tone?.Paint(canvas, size.X, size.Y);
        });
    }
}
