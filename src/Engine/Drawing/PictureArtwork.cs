using SkiaSharp;

namespace Trillium.Engine;

/// <summary>Draws a picture's file; one that cannot be drawn shows as a pink sheet with a cross, so that nobody overlooks it.</summary>
sealed class PictureArtwork(PictureFile file) : Artwork
{
    bool isSound = file.IsSound;

    public override Raster Draw(float scale)
    {
        var bounds = new Rect(0, 0, file.Size.X, file.Size.Y);
        if (isSound)
        {
            try
            {
                using var drawing = SvgReader.Load(file.Path, file.Part);
                return new(bounds, scale, canvas =>
                {
                    canvas.ClipRect(new(0, 0, bounds.Width, bounds.Height));
                    canvas.DrawPicture(drawing.Picture);
                });
            }
            catch (Exception error)
            {
                isSound = false;
                Log.Warn($"{file.Path} cannot be drawn: {error.Message}");
            }
        }
        return new(bounds, scale, canvas => DrawPlaceholder(canvas, bounds));
    }

    static void DrawPlaceholder(SKCanvas canvas, Rect bounds)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = new(0xFF, 0xC2, 0xCF, 0xC0) };
        var side = MathF.Min(bounds.Width, bounds.Height);
        canvas.DrawRoundRect(0, 0, bounds.Width, bounds.Height, side * 0.18f, side * 0.18f, paint);
        paint.Color = new(0xB8, 0x3A, 0x6B);
        paint.StrokeWidth = side * 0.08f;
        paint.StrokeCap = SKStrokeCap.Round;
        var arm = side * 0.2f;
        var middle = bounds.Center;
        canvas.DrawLine(middle.X - arm, middle.Y - arm, middle.X + arm, middle.Y + arm, paint);
        canvas.DrawLine(middle.X - arm, middle.Y + arm, middle.X + arm, middle.Y - arm, paint);
    }
}
