using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A small copy of a drawing, loaded from a WebP file in a few milliseconds and enlarged to the drawing's size.</summary>
sealed class ThumbnailArtwork(PictureArtwork original) : Artwork
{
    /// <summary>Maximum width and height, in pixels. Smoothing a larger picture would delay the first frame.</summary>
    const float MaxSide = 480;

    public PictureArtwork Original => original;

    public override Raster Draw(float scale)
    {
        scale = MathF.Min(scale, MaxSide / MathF.Max(original.Size.X, original.Size.Y));
        // The outermost pixels of a raster are transparent: keep them outside the picture.
        return new(new Rect(default, original.Size).Inflate(2 / scale), scale, Paint);
    }

    public void Paint(SKCanvas canvas)
    {
        using var thumbnail = SKImage.FromEncodedData(original.ThumbnailPath) ?? throw new IOException($"{original.ThumbnailPath} cannot be read");
        using var pixels = thumbnail.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKCubicResampler.Mitchell),
            SKMatrix.CreateScale(original.Size.X / thumbnail.Width, original.Size.Y / thumbnail.Height));
        using var paint = new SKPaint { Shader = pixels };
        canvas.DrawPaint(paint);
    }
}
