using SkiaSharp;

namespace Trillium.Engine;

/// <summary>What is seen of a picture through the shape of another that lies over all of it.</summary>
sealed class CutArtwork(PictureArtwork picture, PictureArtwork shape) : Artwork
{
    public override Raster Draw(float scale) => new(picture.Area, scale, canvas =>
    {
        using var inside = new SKPaint { BlendMode = SKBlendMode.DstIn };
        canvas.SaveLayer();
        picture.Paint(canvas);
        canvas.SaveLayer(inside);
        canvas.Scale(picture.Size.X / shape.Size.X, picture.Size.Y / shape.Size.Y);
        shape.Paint(canvas);
        canvas.Restore();
        canvas.Restore();
    });
}
