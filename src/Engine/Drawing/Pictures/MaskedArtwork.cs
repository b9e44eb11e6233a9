using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A picture masked by the shape of another one, which is stretched over it.</summary>
sealed class MaskedArtwork(PictureArtwork picture, PictureArtwork shape) : Artwork
{
    public override Raster Draw(float scale) => new(picture.Area, scale, canvas =>
    {
        using var maskPaint = new SKPaint { BlendMode = SKBlendMode.DstIn };
        canvas.SaveLayer();
        picture.Paint(canvas);
        canvas.SaveLayer(maskPaint);
        canvas.Scale(picture.Size.X / shape.Size.X, picture.Size.Y / shape.Size.Y);
        shape.Paint(canvas);
        canvas.Restore();
        canvas.Restore();
    });
}
