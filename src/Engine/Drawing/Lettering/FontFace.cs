using System.Collections.Concurrent;
using HarfBuzzSharp;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>One font: which characters it has, how they stand beside each other, and their outlines. Measures are shares of its size.</summary>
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
    readonly ConcurrentDictionary<(ushort Glyph, float Stroke, int Quarters), LetterArtwork> letters = new();

    public FontFace(string path, float cornerRadius = 0)
    {
        this.cornerRadius = cornerRadius;
        var typeface = SKTypeface.FromFile(path) ?? throw new IOException($"{path} is no font");
        font = new(typeface, OutlineSize) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        IsColored = typeface.GetTableTags().Any(table => Tag.Parse("CBDT") == table || Tag.Parse("COLR") == table || Tag.Parse("sbix") == table);
        shaper = new(() => OpenShaper(path));
    }

    /// <summary>Whether its letters are small pictures with colours of their own.</summary>
    public bool IsColored { get; }

    public bool Has(int character) => font.ContainsGlyph(character);

    /// <summary>Places the letters of one word or a part of it, in the order in which they are seen. Answers how that script reads;
    /// numbers and signs read either way.</summary>
    public TextDirection Shape(ReadOnlySpan<char> text, int start, int end, List<ShapedLetter> into)
    {
        buffer ??= new();
        buffer.ClearContents();
        buffer.AddUtf16(text, start, end - start);
        buffer.GuessSegmentProperties();
        var reading = buffer.Direction == Direction.RightToLeft ? TextDirection.Leftward : TextDirection.Rightward;
        if (buffer.Script == Script.Invalid) reading = TextDirection.Either;
        shaper.Value.Shape(buffer, withoutLigatures);
        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            into.Add(new((ushort)infos[i].Codepoint, (int)infos[i].Cluster, (float)places[i].XAdvance / ShaperUnits,
                new((float)places[i].XOffset / ShaperUnits, -(float)places[i].YOffset / ShaperUnits)));
        }
        return reading;
    }

    /// <summary>A letter to be drawn, as broad as its stroke, and this many quarters of a pixel to the right.</summary>
    public LetterArtwork Letter(ushort glyph, float stroke = 0, int quarters = 0) =>
        letters.GetOrAdd((glyph, stroke, quarters), (key, face) => new(face, key.Glyph, key.Stroke, key.Quarters), this);

    /// <summary>The outline of a letter at the size of one, softened where the font asks for it.</summary>
    public SKPath Outline(ushort glyph)
    {
        if (glyph == 0 || font.GetGlyphPath(glyph) is not { } path) return Box();
        if (cornerRadius > 0)
        {
            using var corners = SKPathEffect.CreateCorner(cornerRadius * OutlineSize);
            using var soften = new SKPaint { PathEffect = corners };
            if (soften.GetFillPath(path) is { } softened)
            {
                path.Dispose();
                path = softened;
            }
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

    /// <summary>Stands for a character that no font has.</summary>
    static SKPath Box()
    {
        using var shape = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        shape.AddRoundRect(new SKRect(0.05f, -0.7f, 0.5f, 0), 0.1f, 0.1f);
        shape.AddRoundRect(new SKRect(0.12f, -0.63f, 0.43f, -0.07f), 0.04f, 0.04f);
        return shape.Detach();
    }

    static Font OpenShaper(string path)
    {
        using var blob = Blob.FromFile(path);
        using var face = new Face(blob, 0);
        var font = new Font(face);
        font.SetScale(ShaperUnits, ShaperUnits);
        font.SetFunctionsOpenType();
        return font;
    }
}
