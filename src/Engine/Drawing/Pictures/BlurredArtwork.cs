using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A blurred picture. With a tone, it is also recoloured for use as a backdrop. Needs only few pixels.</summary>
/// <param name="paint">Draws the sharp picture.</param>
sealed class BlurredArtwork(Action<SKCanvas> paint, Vector2 size, BackdropTone? tone = null) : Artwork
{
    const float MaxSide = 240;
    /// <summary>The strength of the blur, as a fraction of the longer side. DeepBlur is used if there is a tone.</summary>
    const float Blur = 0.01f, DeepBlur = 0.08f;

    public override float MaxScale => MaxSide / MathF.Max(size.X, size.Y);

    public override Raster Draw(float scale)
    {
        var blur = MathF.Max(size.X, size.Y) * (tone is null ? Blur : DeepBlur);
        // A backdrop continues beside the canvas as a mirrored copy: a tree at its edge would otherwise become a dark stripe.
        var tileMode = tone is null ? SKShaderTileMode.Clamp : SKShaderTileMode.Mirror;
        return new(new(Vector2.Zero, size), scale, canvas =>
        {
            using var filter = SKImageFilter.CreateBlur(blur, blur, tileMode, null, new SKRect(0, 0, size.X, size.Y));
            using var saturationFilter = tone is null ? null : BackdropTone.CreateSaturationFilter(tone.Saturation);
            using var filters = new SKPaint { ImageFilter = filter, ColorFilter = saturationFilter };
            canvas.ClipRect(new(0, 0, size.X, size.Y));
            canvas.SaveLayer(filters);
            paint(canvas);
            canvas.Restore();
            tone?.Paint(canvas, size.X, size.Y);
        });
    }
}
