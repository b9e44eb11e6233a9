using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A letter. White, so that it can be tinted, unless its font is coloured. Lengths are relative to the font size.</summary>
sealed class LetterArtwork(FontFace face, ushort glyph, float strokeWidth, int shiftInQuarterPixels) : Artwork
{
    readonly LetterArtwork?[] shiftedLetters = new LetterArtwork?[4];

    /// <summary>Returns the same letter, shifted to the right by this many quarters of a pixel.</summary>
    public LetterArtwork GetShifted(int quarterPixels) => shiftedLetters[quarterPixels] ??= face.GetLetter(glyph, strokeWidth, quarterPixels);

    public SKPath GetOutline() => face.GetOutline(glyph);

    public override Raster Draw(float scale)
    {
        if (face.IsColored) return new(new(-0.2f, -1.1f, 1.6f, 1.5f), scale, canvas => face.DrawColored(canvas, glyph));
        using var outline = GetOutline();
        outline.Offset(shiftInQuarterPixels / 4f / scale, 0);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        if (strokeWidth > 0)
        {
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = strokeWidth;
            paint.StrokeJoin = SKStrokeJoin.Round;
        }
        var bounds = outline.Bounds;
        bounds.Inflate(strokeWidth / 2, strokeWidth / 2);
        return new(new(bounds.Left, bounds.Top, bounds.Width, bounds.Height), scale, canvas => canvas.DrawPath(outline, paint));
    }
}
