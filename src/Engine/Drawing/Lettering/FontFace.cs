using System.Collections.Concurrent;
using HarfBuzzSharp;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>One font: which characters it has, how they stand beside each other, and their outlines. All measures are shares of the font's size.</summary>
sealed class FontFace
{
    /// <summary>Outlines are taken this large, for small ones are rounded to their pixels.</summary>
    const float OutlineSize = 1024;
    const int ShaperUnits = 1 << 14;
    static readonly Feature[] withoutLigatures = [new(Tag.Parse("liga"), 0)];
    [ThreadStatic] static HarfBuzzSharp.Buffer? buffer;

    readonly SKFont font;
    readonly Lazy<Font> shaper;
    readonly float cornerRadius;
    readonly ConcurrentDictionary<(ushort Glyph, float Stroke), LetterArtwork> letters = new();

    public FontFace(string path, int index = 0, float cornerRadius = 0)
    {
        this.cornerRadius = cornerRadius;
        var typeface = SKTypeface.FromFile(path, index) ?? throw new IOException($"{path} is no font");
        font = new(typeface, OutlineSize) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        shaper = new(() => OpenShaper(path, index));
    }

    public bool Has(int character) => font.ContainsGlyph(character);

    /// <summary>Places the letters of one word or a part of it, in the order in which they are seen; true when it reads from right to left.</summary>
    public bool Shape(ReadOnlySpan<char> text, int start, int end, List<ShapedLetter> into)
    {
        buffer ??= new();
        buffer.ClearContents();
        buffer.AddUtf16(text, start, end - start);
        buffer.GuessSegmentProperties();
        var direction = buffer.Direction;
        shaper.Value.Shape(buffer, withoutLigatures);
        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            into.Add(new((ushort)infos[i].Codepoint, (int)infos[i].Cluster, (float)places[i].XAdvance / ShaperUnits,
                new((float)places[i].XOffset / ShaperUnits, -(float)places[i].YOffset / ShaperUnits)));
        }
        return direction == Direction.RightToLeft;
    }

    /// <summary>A letter to be drawn, with a stroke of this width around it or none.</summary>
    public LetterArtwork Letter(ushort glyph, float stroke = 0) =>
        letters.GetOrAdd((glyph, stroke), static (key, face) => new(face, key.Glyph, key.Stroke), this);

    /// <summary>The outline of a letter at the size of one, softened where the font asks for it; none where the font has a coloured picture instead.</summary>
    public SKPath? Outline(ushort glyph)
    {
        var path = font.GetGlyphPath(glyph);
        if (path is null) return null;
        if (cornerRadius > 0)
        {
            using var soften = new SKPaint { PathEffect = SKPathEffect.CreateCorner(cornerRadius * OutlineSize) };
            path = soften.GetFillPath(path) ?? path;
        }
        path.Transform(SKMatrix.CreateScale(1 / OutlineSize, 1 / OutlineSize));
        return path;
    }

    /// <summary>Draws a letter as the font itself colours it, at the size of one.</summary>
    public void DrawColored(SKCanvas canvas, ushort glyph)
    {
        using var text = new SKTextBlobBuilder();
        text.AddRun([glyph], font, default);
        using var blob = text.Build();
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Scale(1 / OutlineSize);
        canvas.DrawText(blob, 0, 0, paint);
    }

    static Font OpenShaper(string path, int index)
    {
        using var blob = Blob.FromFile(path);
        using var face = new Face(blob, index);
        var font = new Font(face);
        font.SetScale(ShaperUnits, ShaperUnits);
        font.SetFunctionsOpenType();
        return font;
    }
}
