using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A small copy of a drawing, loaded from a WebP file and enlarged to the drawing's size.</summary>
sealed class ThumbnailArtwork(PictureArtwork original) : Artwork
{
    /// <summary>Maximum width and height, in pixels. Smoothing a larger picture would delay the first frame.</summary>
    const float MaxSide = 480;

    public override Raster Draw(float scale)
    {
        scale = MathF.Min(scale, MaxSide / MathF.Max(original.Size.X, original.Size.Y));
        // The outermost pixels of a raster can be transparent: keep them outside the picture.
        return new(new Rect(default, original.Size).Inflate(2 / scale), scale, Paint);
    }

    public void Paint(SKCanvas canvas)
    {
        var path = original.ThumbnailPath;
        using var thumbnail = SKImage.FromEncodedData(path) ?? throw new IOException($"{path} cannot be read");
        using var shader = thumbnail.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKCubicResampler.Mitchell),
            SKMatrix.CreateScale(original.Size.X / thumbnail.Width, original.Size.Y / thumbnail.Height));
        using var paint = new SKPaint { Shader = shader };
        canvas.DrawPaint(paint);
    }
}
