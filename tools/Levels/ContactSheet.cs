using SkiaSharp;
using Trillium.Levels;

namespace Trillium.Tools.Levels;

/// <summary>Draws many boards on one picture, so that they can be judged at a glance: a colour for each layer, strong ones for obstacles.</summary>
static class ContactSheet
{
    const int Columns = 10, BoardWidth = 190, BoardHeight = 214, Caption = 22, MostTileWidth = 24;

    /// <summary>From row to row and from layer to layer, in tiles.</summary>
    const float RowStep = 1.043f, LayerRise = 0.08f;

    static readonly SKColor ground = new(0xFF9CD29A), ink = new(0xFF23463D), shadow = new(0x90284C7C), lip = new(0xFFA9C3A0), chain = new(0xFFB83A6B);

    /// <summary>Faces by layer from the top.</summary>
    static readonly SKColor[] faces = [new(0xFFFFFDF6), new(0xFFFFF0B8), new(0xFFFFC2CF), new(0xFFCFE9F2), new(0xFFC9B8EA), new(0xFFA9C8A0)];

    static readonly SKTypeface lettering = SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "fonts", "OpenSans-SemiBold.ttf"));

    public static void Draw(string file, IReadOnlyList<(string Caption, LevelData Level)> boards)
    {
        var rows = (boards.Count + Columns - 1) / Columns;
        using var surface = SKSurface.Create(new SKImageInfo(Columns * BoardWidth, rows * BoardHeight));
        surface.Canvas.Clear(ground);
        foreach (var (index, board) in boards.Index())
        {
            surface.Canvas.Save();
            surface.Canvas.Translate(index % Columns * BoardWidth, index / Columns * BoardHeight);
            DrawBoard(surface.Canvas, board.Caption, board.Level);
            surface.Canvas.Restore();
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var stream = File.Create(file);
        surface.Snapshot().Encode(SKEncodedImageFormat.Png, 90).SaveTo(stream);
    }

    static void DrawBoard(SKCanvas canvas, string caption, LevelData level)
    {
        using var writing = new SKPaint { Color = ink, IsAntialias = true };
        using var font = new SKFont(lettering, 12);
        canvas.DrawText(caption, BoardWidth / 2, 15, SKTextAlign.Center, font, writing);

        var tiles = BoardTile.AllOf(level).Select(tile => (Tile: tile, Place: PlaceOnPaper(level, tile))).OrderBy(each => each.Place.Y).ToList();
        var (left, right) = (tiles.Min(each => each.Place.X), tiles.Max(each => each.Place.X) + 1);
        var (top, bottom) = (tiles.Min(each => each.Place.Y), tiles.Max(each => each.Place.Y) + 1);
        var (width, height) = (BoardWidth - 16, BoardHeight - Caption - 12);
        var size = Math.Min(MostTileWidth, Math.Min(width / (right - left), height / (bottom - top)));
        canvas.Translate(BoardWidth / 2, Caption + height / 2);
        canvas.Scale(size);
        canvas.Translate(-(left + right) / 2, -(top + bottom) / 2);
        foreach (var layer in tiles.GroupBy(each => each.Tile.Layer).OrderByDescending(layer => layer.Key))
        {
            using var blur = new SKPaint { Color = shadow, IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 0.12f) };
            foreach (var (_, place) in layer) DrawBlock(canvas, blur, place + new SKPoint(0.04f, 0.16f));
            foreach (var (tile, place) in layer) DrawTile(canvas, tile, place);
            foreach (var (tile, place) in layer) DrawChain(canvas, tile.Cell, place + new SKPoint(0.5f, 0.5f));
        }
    }

    static SKPoint PlaceOnPaper(LevelData level, BoardTile tile) =>
        new(tile.Place.X, -tile.Place.Y * RowStep - (level.AmountOfLayers - 1 - tile.Layer) * LayerRise);

    static void DrawTile(SKCanvas canvas, BoardTile tile, SKPoint place)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = lip };
        DrawBlock(canvas, paint, place + new SKPoint(0, 0.08f));
        paint.Color = tile.Cell.Effect switch
        {
            TileEffectType.Unknown => new(0xFF7A55B5),
            TileEffectType.Crate => new(0xFFB4610F),
            TileEffectType.Ice => new(0xFF4FB3D9),
            TileEffectType.Stack => new(0xFFF59A23),
            _ => faces[Math.Min(tile.Layer, faces.Length - 1)],
        };
        DrawBlock(canvas, paint, place);
    }

    static void DrawChain(SKCanvas canvas, CellData cell, SKPoint middle)
    {
        if (cell.Effect != TileEffectType.Link) return;
        using var paint = new SKPaint { IsAntialias = true, Color = chain, StrokeWidth = 0.3f, StrokeCap = SKStrokeCap.Round };
        var (x, y) = cell.EffectDirection.Step();
        canvas.DrawLine(middle, middle + new SKPoint(x, -y * RowStep), paint);
    }

    static void DrawBlock(SKCanvas canvas, SKPaint paint, SKPoint place) =>
        canvas.DrawRoundRect(place.X + 0.01f, place.Y + 0.01f, 0.98f, 0.98f, 0.18f, 0.18f, paint);
}
