using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>What a scene sends out to both sides of the canvas: its colours from sky to ground, without a shape. They are fresher than its own,
/// and all lean towards the one that it has most of, so that none of them turns grey. Snow has hardly any: its drawing names one.</summary>
sealed class BesideArtwork(PictureArtwork picture, Vector2 size) : Artwork
{
    const int Pixels = 96;

    /// <summary>How much of a distance that was painted anew for its light is not covered by what stands before it.</summary>
    const float Distance = 0.72f;

    /// <summary>How far all goes over to a colour that the drawing names.</summary>
    const byte Named = 170;

    const float Blur = 0.07f, Saturation = 1.35f, Leaning = 0.6f;

    public override Raster Draw(float scale)
    {
        var area = new SKRect(0, 0, size.X, size.Y);
        using var surface = SKSurface.Create(new SKImageInfo(Pixels, Pixels, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(Pixels / size.X, Pixels / size.Y);
        picture.Whole.Paint(surface.Canvas);
        surface.Canvas.ClipRect(new(0, 0, size.X, size.Y * Distance));
        picture.Paint(surface.Canvas);
        using var small = surface.Snapshot();
        using var pixels = small.PeekPixels();
        var tint = Mean(pixels.GetPixelSpan());
        return new(new(Vector2.Zero, size), MathF.Min(scale, Pixels / MathF.Max(size.X, size.Y)), canvas =>
        {
            using var filter = SKImageFilter.CreateBlur(size.Y * Blur, size.Y * Blur, SKShaderTileMode.Clamp, null, area);
            using var stronger = DeepTone.Strengthen(Saturation);
            using var shade = picture.Leaning is { } named ? SKColorFilter.CreateBlendMode(named.WithAlpha(Named), SKBlendMode.Color)
                : SKColorFilter.CreateBlendMode(tint, SKBlendMode.Modulate);
            using var colors = SKColorFilter.CreateCompose(shade, stronger);
            using var paint = new SKPaint { ImageFilter = filter, ColorFilter = colors };
            canvas.ClipRect(area);
            canvas.SaveLayer(paint);
            canvas.DrawImage(small, area, new SKSamplingOptions(SKFilterMode.Linear));
            canvas.Restore();
        });
    }

    /// <summary>The light that the whole of it gives, as strong as its strongest colour.</summary>
    static SKColor Mean(ReadOnlySpan<byte> pixels)
    {
        var sum = Vector3.One;
        for (var i = 0; i < pixels.Length; i += 4) sum += new Vector3(pixels[i], pixels[i + 1], pixels[i + 2]);
        sum /= MathF.Max(sum.X, MathF.Max(sum.Y, sum.Z));
        return new(Lean(sum.X), Lean(sum.Y), Lean(sum.Z));

        static byte Lean(float light) => (byte)(255 * MathF.Pow(light, Leaning));
    }
}
