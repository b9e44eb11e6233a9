using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>Draws an SVG file, or a pink placeholder if that fails.</summary>
sealed class PictureArtwork(PictureFile file) : Artwork
{
    /// <summary>A part is also drawn outside the file's edge, up to this fraction of the width, in case the part sways.</summary>
    const float Bleed = 0.03f;

    /// <summary>False if it could not be loaded or drawn.</summary>
    public bool IsReadable { get; private set; } = file.IsReadable;

    public Vector2 Size => file.Size;

    string FilePath => file.Path;

    /// <summary>The path of the small copy beside the drawing, which only scenes have.</summary>
    public string ThumbnailPath => Path.ChangeExtension(file.Path, ".webp");

    /// <summary>The area that is drawn, in the units of the file.</summary>
    public Rect Area => new Rect(default, Size).Inflate(file.Part is null ? 0 : Size.X * Bleed);

    /// <summary>The whole file if this is only a part of it, or else this artwork. The part is visible even if it is usually hidden.</summary>
    public PictureArtwork WholeFile => file.Part is null ? this : new(file with { Part = null, RevealedPart = file.Part });

    /// <summary>Whether this is only a part of a file that the other artwork shows, too.</summary>
    public bool IsLayerOf(PictureArtwork other) => file.Part is not null && file.Path == other.FilePath;

    public override Raster Draw(float scale) => new(Area, scale, Paint);

    public void Paint(SKCanvas canvas)
    {
        canvas.ClipRect(new(Area.X, Area.Y, Area.Right, Area.Bottom));
        if (IsReadable)
        {
            try
            {
                using var drawing = SvgReader.Load(file.Path, file.Part, file.RevealedPart);
                canvas.DrawPicture(drawing.Picture);
                return;
            }
            catch (Exception error)
            {
                IsReadable = false;
                Log.Error($"{file.Path} cannot be drawn: {error.Message}");
            }
        }
        PaintPlaceholder(canvas);
    }

    void PaintPlaceholder(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = new(0xFF, 0xC2, 0xCF, 0xC0) };
        var (size, side) = (file.Size, MathF.Min(file.Size.X, file.Size.Y));
        canvas.DrawRoundRect(0, 0, size.X, size.Y, side * 0.18f, side * 0.18f, paint);
        paint.Color = new(0xB8, 0x3A, 0x6B);
        paint.StrokeWidth = side * 0.08f;
        paint.StrokeCap = SKStrokeCap.Round;
        var (middle, arm) = (size / 2, side * 0.2f);
        canvas.DrawLine(middle.X - arm, middle.Y - arm, middle.X + arm, middle.Y + arm, paint);
        canvas.DrawLine(middle.X - arm, middle.Y + arm, middle.X + arm, middle.Y - arm, paint);
    }
}
