using SkiaSharp;

namespace Trillium.Tools;

/// <summary>Draws the share of won games over the levels, with the mean of each ten as a line.</summary>
static class AutoplayChart
{
    const int Width = 1600, Height = 500, Margin = 50;

    static readonly SKColor ground = new(0xFFFFF9EC), grid = new(0xFFCFF0B0), ink = new(0xFF23463D), bar = new(0xFF7CCB7A), line = new(0xFFB83A6B);

    public static void Draw(string file, IReadOnlyList<LevelRecord> records)
    {
        using var surface = SKSurface.Create(new SKImageInfo(Width, Height));
        var canvas = surface.Canvas;
        canvas.Clear(ground);
        using var font = new SKFont(SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "fonts", "OpenSans-SemiBold.ttf")), 16);
        using var paint = new SKPaint { IsAntialias = true, StrokeWidth = 1 };
        for (var tenth = 0; tenth <= 10; tenth += 2)
        {
            paint.Color = grid;
            canvas.DrawLine(Margin, Y(tenth / 10.0), Width - Margin, Y(tenth / 10.0), paint);
            paint.Color = ink;
            canvas.DrawText($"{tenth * 10}%", Margin - 8, Y(tenth / 10.0) + 6, SKTextAlign.Right, font, paint);
        }
        var step = (float)(Width - 2 * Margin) / records.Count;
        paint.Color = bar;
        for (var i = 0; i < records.Count; i++)
            canvas.DrawRect(Margin + i * step, Y(records[i].Share), Math.Max(1, step * 0.8f), Height - Margin - Y(records[i].Share), paint);

        using var mean = new SKPathBuilder();
        foreach (var (index, ten) in records.Chunk(10).Index())
        {
            var point = new SKPoint(Margin + (index * 10 + ten.Length / 2f) * step, Y(ten.Average(record => record.Share)));
            if (index == 0) mean.MoveTo(point);
            else mean.LineTo(point);
        }
        paint.Color = line;
        paint.StrokeWidth = 3;
        paint.Style = SKPaintStyle.Stroke;
        canvas.DrawPath(mean.Detach(), paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = ink;
        canvas.DrawText($"level {records[0].Number}", Margin, Height - 18, SKTextAlign.Left, font, paint);
        canvas.DrawText($"level {records[^1].Number}", Width - Margin, Height - 18, SKTextAlign.Right, font, paint);

        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var stream = File.Create(file);
        surface.Snapshot().Encode(SKEncodedImageFormat.Png, 90).SaveTo(stream);
    }

    static float Y(double share) => Height - Margin - (float)share * (Height - 2 * Margin);
}
