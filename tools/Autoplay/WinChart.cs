using SkiaSharp;

namespace Trillium.Tools;

/// <summary>Draws a chart of percentages for each level, such as win rates. The lines show averages of ten levels.</summary>
static class WinChart
{
    const int Width = 1800, Height = 600, Margin = 50;

    static readonly SKColor background = new(0xFFFFF9EC), gridColor = new(0xFFCFF0B0), textColor = new(0xFF23463D);

    static readonly SKColor[] lineColors = [new(0xFFB83A6B), new(0xFFF59A23), new(0xFF2F8F6B), new(0xFF7A55B5), new(0xFF4FB3D9)];

    public static void Draw(string file, int firstLevel, params (string Name, double[] Shares)[] lines)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height));
        var canvas = surface.Canvas;
        canvas.Clear(background);
        using var font = new SKFont(SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "fonts", "OpenSans-SemiBold.ttf")), 16);
        using var paint = new SKPaint { IsAntialias = true };
        for (var tenth = 0; tenth <= 10; tenth += 2)
        {
            paint.Color = gridColor;
            canvas.DrawLine(Margin, ToY(tenth / 10.0), Width - Margin, ToY(tenth / 10.0), paint);
            paint.Color = textColor;
            canvas.DrawText($"{tenth * 10}%", Margin - 8, ToY(tenth / 10.0) + 6, SKTextAlign.Right, font, paint);
        }
        foreach (var (index, (name, shares)) in lines.Index())
        {
            DrawLine(canvas, shares, lineColors[index % lineColors.Length]);
            paint.Color = lineColors[index % lineColors.Length];
            canvas.DrawText(name, Margin + 200 + 230 * index, Height - 18, SKTextAlign.Left, font, paint);
        }
        paint.Color = textColor;
        canvas.DrawText($"level {firstLevel}", Margin, Height - 18, SKTextAlign.Left, font, paint);
        canvas.DrawText($"level {firstLevel + lines[0].Shares.Length - 1}", Width - Margin, Height - 18, SKTextAlign.Right, font, paint);

        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var stream = File.Create(file);
        surface.Snapshot().Encode(SKEncodedImageFormat.Png, 90).SaveTo(stream);
    }

    static void DrawLine(SKCanvas canvas, double[] shares, SKColor color)
    {
        using var dotPaint = new SKPaint { IsAntialias = true, Color = color.WithAlpha(110) };
        using var linePaint = new SKPaint { IsAntialias = true, Color = color, StrokeWidth = 3, Style = SKPaintStyle.Stroke };
        var levelWidth = (float)(Width - 2 * Margin) / shares.Length;
        for (var i = 0; i < shares.Length; i++) canvas.DrawCircle(Margin + (i + 0.5f) * levelWidth, ToY(shares[i]), 2.5f, dotPaint);

        using var meanLine = new SKPathBuilder();
        foreach (var (index, tenShares) in shares.Chunk(10).Index())
        {
            var point = new SKPoint(Margin + (index * 10 + tenShares.Length / 2f) * levelWidth, ToY(tenShares.Average()));
            if (index == 0) meanLine.MoveTo(point);
            else meanLine.LineTo(point);
        }
        canvas.DrawPath(meanLine.Detach(), linePaint);
    }

    static float ToY(double share) => Height - Margin - (float)share * (Height - 2 * Margin);
}
