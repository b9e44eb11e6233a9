using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A picture out of focus. Few pixels are enough for it, at any size.</summary>
sealed class BlurredArtwork(PictureArtwork picture, Vector2 size) : Artwork
{
    const float MostPixels = 240;
    const float Blur = 0.01f;

    public override Raster Draw(float scale)
    {
        var longest = MathF.Max(size.X, size.Y);
        return new(new(Vector2.Zero, size), MathF.Min(scale, MostPixels / longest), canvas =>
        {
            using var filter = SKImageFilter.CreateBlur(longest * Blur, longest * Blur, SKShaderTileMode.Clamp);
            using var paint = new SKPaint { ImageFilter = filter };
            canvas.ClipRect(new(0, 0, size.X, size.Y));
            canvas.SaveLayer(paint);
            picture.Paint(canvas);
            canvas.Restore();
        });
    }
}
