using SkiaSharp;
using Trillium.Levels;

namespace Trillium.Tools.Levels;

/// <summary>Draws many boards on one picture, so that they can be judged at a glance.</summary>
static class ContactSheet
{
    const int Columns = 10, BoardWidth = 190, BoardHeight = 214;

    /// <summary>From row to row and from layer to layer, in tiles.</summary>
    public const float RowStep = 1.043f, LayerRise = 0.08f;

    static readonly SKTypeface Lettering = SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "fonts", "OpenSans-SemiBold.ttf"));

    static readonly SKColor Ground = new(0xFF9CD29A), Ink = new(0xFF23463D), Shadow = new(0x90284C7C), Lip = new(0xFFA9C3A0);

    /// <summary>Faces by layer from the top, so that the storeys can be told apart.</summary>
    static readonly SKColor[] Depths = [new(0xFFFFFDF6), new(0xFFFFF0B8), new(0xFFFFC2CF), new(0xFFCFE9F2), new(0xFFC9B8EA), new(0xFFA9C8A0)];

    public static void Draw(string file, IReadOnlyList<(string Caption, LevelData Level)> boards)
    {
        var rows = (boards.Count + Columns - 1) / Columns;
        using var surface = SKSurface.Create(new SKImageInfo(Columns * BoardWidth, rows * BoardHeight));
        surface.Canvas.Clear(Ground);
        for (var i = 0; i < boards.Count; i++)
        {
            surface.Canvas.Save();
            surface.Canvas.Translate(i % Columns * BoardWidth, i / Columns * BoardHeight);
            DrawBoard(surface.Canvas, boards[i].Caption, boards[i].Level);
            surface.Canvas.Restore();
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var stream = File.Create(file);
        surface.Snapshot().Encode(SKEncodedImageFormat.Png, 90).SaveTo(stream);
    }

    static void DrawBoard(SKCanvas canvas, string caption, LevelData level)
    {
        using var ink = new SKPaint { Color = Ink, IsAntialias = true };
        using var font = new SKFont(Lettering, 12);
        canvas.DrawText(caption, BoardWidth / 2, 15, SKTextAlign.Center, font, ink);

        var tiles = BoardTile.AllOf(level).OrderByDescending(tile => tile.Layer).ThenByDescending(tile => tile.Place.Y).ToList();
        var places = tiles.Select(tile => new SKPoint(tile.Place.X, -tile.Place.Y * RowStep - (level.AmountOfLayers - 1 - tile.Layer) * LayerRise)).ToList();
        var (left, right) = (places.Min(place => place.X), places.Max(place => place.X) + 1);
        var (top, bottom) = (places.Min(place => place.Y), places.Max(place => place.Y) + 1);
        var size = Math.Min(Math.Min((BoardWidth - 16) / (right - left), (BoardHeight - 34) / (bottom - top)), 24);
        canvas.Translate(BoardWidth / 2 - (left + right) / 2 * size, 22 + (BoardHeight - 30) / 2 - (top + bottom) / 2 * size);
        foreach (var layer in tiles.Zip(places).GroupBy(pair => pair.First.Layer))
        {
            using var blur = new SKPaint { Color = Shadow, IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, size / 9) };
            foreach (var (_, place) in layer) DrawBlock(canvas, blur, place, size, 0.04f, 0.16f);
            foreach (var (tile, place) in layer) DrawTile(canvas, tile, place, size);
        }
    }

    static void DrawTile(SKCanvas canvas, BoardTile tile, SKPoint place, float size)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Lip };
        DrawBlock(canvas, paint, place, size, 0, 0.08f);
        paint.Color = tile.Cell.Effect switch
        {
            TileEffectType.Unknown => new(0xFF7A55B5),
            TileEffectType.Crate => new(0xFFB4610F),
            TileEffectType.Ice => new(0xFF4FB3D9),
            TileEffectType.Link => new(0xFFB83A6B),
            TileEffectType.Stack => new(0xFFF59A23),
            _ => Depths[Math.Min(tile.Layer, Depths.Length - 1)],
        };
        DrawBlock(canvas, paint, place, size, 0, 0);
    }

    static void DrawBlock(SKCanvas canvas, SKPaint paint, SKPoint place, float size, float right, float down) =>
        canvas.DrawRoundRect((place.X + 0.01f + right) * size, (place.Y + 0.01f + down) * size, 0.98f * size, 0.98f * size, 0.18f * size, 0.18f * size, paint);
}
