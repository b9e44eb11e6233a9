using SkiaSharp;

namespace Trillium.Engine;

/// <summary>One letter in white, or as broad as its stroke, to be tinted when it is drawn. Its unit is the font's size.</summary>
sealed class LetterArtwork(FontFace face, ushort glyph, float stroke, int quarters) : Artwork
{
    readonly LetterArtwork?[] shifted = new LetterArtwork?[4];

    /// <summary>The same letter, drawn some quarters of a pixel further to the right, for small text that rests between pixels.</summary>
    public LetterArtwork Shifted(int quarters) => shifted[quarters] ??= face.Letter(glyph, stroke, quarters);

    public SKPath Outline() => face.Outline(glyph);

    public override Raster Draw(float scale)
    {
        if (face.IsColored) return new(new(-0.2f, -1.1f, 1.6f, 1.5f), scale, canvas => face.DrawColored(canvas, glyph));
        using var outline = Outline();
        outline.Offset(quarters / 4f / scale, 0);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        if (stroke > 0)
        {
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = stroke;
            paint.StrokeJoin = SKStrokeJoin.Round;
        }
        var bounds = outline.Bounds;
        bounds.Inflate(stroke / 2, stroke / 2);
        return new(new(bounds.Left, bounds.Top, bounds.Width, bounds.Height), scale, canvas => canvas.DrawPath(outline, paint));
    }
}
