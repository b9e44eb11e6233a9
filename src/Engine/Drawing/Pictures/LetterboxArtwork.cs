using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>The background beside the canvas: a strongly blurred and tinted copy of the canvas's background.</summary>
sealed class LetterboxArtwork(PictureArtwork picture, Vector2 size) : Artwork
{
    /// <summary>Maximum width and height in pixels. A blurred picture needs no more.</summary>
    const int MaxSide = 96;

    /// <summary>In this upper fraction, the letterbox shows only the back layer of a scene. Below it, all layers.</summary>
    const float VisibleBackgroundFraction = 0.72f;

    /// <summary>The opacity of a tint defined in the file.</summary>
    const byte TintAlpha = 170;

    const float Blur = 0.07f, Saturation = 1.35f, TintStrength = 0.6f;

    public override Raster Draw(float scale)
    {
        var area = new SKRect(0, 0, size.X, size.Y);
        using var surface = SKSurface.Create(new SKImageInfo(MaxSide, MaxSide, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(MaxSide / size.X, MaxSide / size.Y);
        PaintScene(surface.Canvas);
        using var smallScene = surface.Snapshot();
        using var pixels = smallScene.PeekPixels();
        var mainColor = GetMainColor(pixels.GetPixelSpan());
        return new(new(Vector2.Zero, size), MathF.Min(scale, MaxSide / MathF.Max(size.X, size.Y)), canvas =>
        {
            using var filter = SKImageFilter.CreateBlur(size.Y * Blur, size.Y * Blur, SKShaderTileMode.Clamp, null, area);
            using var saturationFilter = BackdropTone.CreateSaturationFilter(Saturation);
            using var tintFilter = picture.LetterboxTint is { } tintColor
                ? SKColorFilter.CreateBlendMode(tintColor.WithAlpha(TintAlpha), SKBlendMode.Color)
                : SKColorFilter.CreateBlendMode(mainColor, SKBlendMode.Modulate);
            using var colorFilter = SKColorFilter.CreateCompose(tintFilter, saturationFilter);
            using var paint = new SKPaint { ImageFilter = filter, ColorFilter = colorFilter };
            canvas.ClipRect(area);
            canvas.SaveLayer(paint);
            canvas.DrawImage(smallScene, area, new SKSamplingOptions(SKFilterMode.Linear));
            canvas.Restore();
        });
    }

    void PaintScene(SKCanvas canvas)
    {
        picture.WholeFile.Paint(canvas);
        canvas.ClipRect(new(0, 0, size.X, size.Y * VisibleBackgroundFraction));
        picture.Paint(canvas);
    }

    /// <summary>Returns the average colour, but paler and at full brightness.</summary>
    static SKColor GetMainColor(ReadOnlySpan<byte> pixels)
    {
        var sum = Vector3.One;
        for (var i = 0; i < pixels.Length; i += 4) sum += new Vector3(pixels[i], pixels[i + 1], pixels[i + 2]);
        sum /= MathF.Max(sum.X, MathF.Max(sum.Y, sum.Z));
        return new(ToTint(sum.X), ToTint(sum.Y), ToTint(sum.Z));

        static byte ToTint(float brightness) => (byte)(255 * MathF.Pow(brightness, TintStrength));
    }
}
