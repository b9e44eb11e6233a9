using System.Collections.Concurrent;
using HarfBuzzSharp;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>A font: its characters, their spacing and their outlines. Lengths are relative to the font size.</summary>
sealed class FontFace
{
    /// <summary>The font size at which outlines are read. At smaller sizes, they would be less exact.</summary>
    const float OutlineSize = 1024;
    const int ShaperUnitsPerEm = 1 << 14;
    static readonly Feature[] withoutLigatures = [new(Tag.Parse("liga"), 0)];
    [ThreadStatic] static HarfBuzzSharp.Buffer? buffer;

    readonly SKFont font;
    readonly Lazy<Font> shaper;
    readonly float cornerRadius;
    readonly ConcurrentDictionary<(ushort Glyph, float Stroke, int QuarterPixels), LetterArtwork> letters = new();

    public FontFace(string path, float cornerRadius = 0)
    {
        this.cornerRadius = cornerRadius;
        var typeface = SKTypeface.FromFile(path) ?? throw new IOException($"{path} is not a font");
        font = new(typeface, OutlineSize) { Hinting = SKFontHinting.None, Subpixel = true, LinearMetrics = true };
        IsColored = typeface.GetTableTags().Any(table => Tag.Parse("CBDT") == table || Tag.Parse("COLR") == table || Tag.Parse("sbix") == table);
        shaper = new(() => OpenShaper(path));
    }

    /// <summary>Whether its letters have their own colours, like emoji.</summary>
    public bool IsColored { get; }

    public bool Has(int character) => font.ContainsGlyph(character);

    /// <summary>Converts a word, or a part of it, to letters from left to right. Returns the direction of its script.</summary>
    public TextDirection Shape(ReadOnlySpan<char> text, int start, int end, List<ShapedLetter> shapedLetters)
    {
        buffer ??= new();
        buffer.ClearContents();
        buffer.AddUtf16(text, start, end - start);
        buffer.GuessSegmentProperties();
        var direction = buffer.Direction == Direction.RightToLeft ? TextDirection.RightToLeft : TextDirection.LeftToRight;
        if (buffer.Script == Script.Invalid) direction = TextDirection.Neutral;
        shaper.Value.Shape(buffer, withoutLigatures);
        var infos = buffer.GetGlyphInfoSpan();
        var positions = buffer.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
        {
            shapedLetters.Add(new((ushort)infos[i].Codepoint, (int)infos[i].Cluster, (float)positions[i].XAdvance / ShaperUnitsPerEm,
                new((float)positions[i].XOffset / ShaperUnitsPerEm, -(float)positions[i].YOffset / ShaperUnitsPerEm)));
        }
        return direction;
    }

    /// <summary>Returns a letter with this stroke width, shifted to the right by this many quarters of a pixel.</summary>
    public LetterArtwork GetLetter(ushort glyph, float strokeWidth = 0, int quarterPixels = 0) =>
        letters.GetOrAdd((glyph, strokeWidth, quarterPixels), (key, face) => new(face, key.Glyph, key.Stroke, key.QuarterPixels), this);

    /// <summary>Returns the outline of a letter at font size 1.</summary>
    public SKPath GetOutline(ushort glyph)
    {
        if (glyph == 0 || font.GetGlyphPath(glyph) is not { } path) return CreateMissingLetter();
        if (cornerRadius > 0)
        {
            using var corners = SKPathEffect.CreateCorner(cornerRadius * OutlineSize);
            using var paint = new SKPaint { PathEffect = corners };
            if (paint.GetFillPath(path) is { } rounded)
            {
                path.Dispose();
                path = rounded;
            }
        }
        path.Transform(SKMatrix.CreateScale(1 / OutlineSize, 1 / OutlineSize));
        return path;
    }

    /// <summary>Draws a letter in the font's own colours, at font size 1.</summary>
    public void DrawColored(SKCanvas canvas, ushort glyph)
    {
        using var blobBuilder = new SKTextBlobBuilder();
        blobBuilder.AddRun([glyph], font, default);
        using var blob = blobBuilder.Build();
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Scale(1 / OutlineSize);
        canvas.DrawText(blob, 0, 0, paint);
    }

    /// <summary>Creates the box shown for characters that no font has.</summary>
    static SKPath CreateMissingLetter()
    {
        using var shape = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        shape.AddRoundRect(new SKRect(0.05f, -0.7f, 0.5f, 0), 0.1f, 0.1f);
        shape.AddRoundRect(new SKRect(0.12f, -0.63f, 0.43f, -0.07f), 0.04f, 0.04f);
        return shape.Detach();
    }

    static Font OpenShaper(string path)
    {
        // Blob.FromFile would find no file on Windows if the path has letters that are not West European, for example in the user's name.
        var file = SKData.Create(path);
        using var blob = new Blob(file.Data, (int)file.Size, MemoryMode.ReadOnly, file.Dispose);
        using var face = new Face(blob, 0);
        var font = new Font(face);
        font.SetScale(ShaperUnitsPerEm, ShaperUnitsPerEm);
        font.SetFunctionsOpenType();
        return font;
    }
}
