using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A small copy of a drawing, loaded from a WebP file in a few milliseconds and enlarged to the drawing's size.</summary>
sealed class ThumbnailArtwork(string path, Vector2 size) : Artwork
{
    /// <summary>Maximum width and height. Smoothing more pixels would delay the first frame.</summary>
    const float MaxPixels = 480;

    public override Raster Draw(float scale)
    {
        using var small = SKImage.FromEncodedData(path) ?? throw new IOException($"{path} cannot be read");
        scale = MathF.Min(scale, MaxPixels / MathF.Max(size.X, size.Y));
        using var pixels = small.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKCubicResampler.Mitchell),
            SKMatrix.CreateScale(size.X / small.Width, size.Y / small.Height));
        using var paint = new SKPaint { Shader = pixels };
        // The outermost pixels of a raster are transparent: keep them outside the picture.
        return new(new Rect(Vector2.Zero, size).Inflate(2 / scale), scale, canvas => canvas.DrawPaint(paint));
    }
}
