using SkiaSharp;
using Trillium.Board;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Draws many boards into one picture, for a quick overview.</summary>
static class ContactSheet
{
    const int Columns = 10, CellWidth = 190, CellHeight = 220, CaptionHeight = 20, Margin = 6;

    static readonly SKColor background = new(0xFF9CD29A), textColor = new(0xFF23463D), shadowColor = new(0x90284C7C), edgeColor = new(0xFFA9C3A0),
        chainColor = new(0xFFB83A6B), dimmedColor = new(0xFF8E9A94);

    /// <summary>Tile colours by layer, from the top.</summary>
    static readonly SKColor[] layerColors = [new(0xFFFFFDF6), new(0xFFFFF0B8), new(0xFFFFC2CF), new(0xFFCFE9F2), new(0xFFC9B8EA), new(0xFFA9C8A0)];

    static readonly SKTypeface typeface = SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "fonts", "OpenSans-SemiBold.ttf"));

    /// <param name="selectedLayer">Index of the layer to show, counted from the top: upper layers are omitted, lower ones are grey. -1 for
    /// all.</param>
    public static void Draw(string file, IReadOnlyList<(string Caption, LevelData Level)> boards, int selectedLayer = -1)
    {
        var rows = (boards.Count + Columns - 1) / Columns;
        using var surface = SKSurface.Create(new SKImageInfo(Columns * CellWidth, rows * CellHeight));
        surface.Canvas.Clear(background);
        foreach (var (index, board) in boards.Index())
        {
            surface.Canvas.Save();
            surface.Canvas.Translate(index % Columns * CellWidth, index / Columns * CellHeight);
            DrawBoard(surface.Canvas, board.Caption, new(board.Level), selectedLayer);
            surface.Canvas.Restore();
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        using var stream = File.Create(file);
        surface.Snapshot().Encode(SKEncodedImageFormat.Png, 90).SaveTo(stream);
    }

    static void DrawBoard(SKCanvas canvas, string caption, BoardLayout board, int selectedLayer)
    {
        using var textPaint = new SKPaint { Color = textColor, IsAntialias = true };
        using var font = new SKFont(typeface, 12);
        canvas.DrawText(caption, CellWidth / 2, 15, SKTextAlign.Center, font, textPaint);

        var scaler = new LevelScaler(board.Level, board.Tiles.Select(tile => tile.Position), new());
        var scale = (CellHeight - CaptionHeight - 2 * Margin) / scaler.BoardArea.Height;
        canvas.Translate(CellWidth / 2, CaptionHeight + Margin);
        canvas.Scale(scale);
        canvas.Translate(-scaler.BoardArea.Center.X, -scaler.BoardArea.Y);
        var tiles = board.Tiles.Select(tile => (Tile: tile, Middle: scaler.GetPosition(tile.Position))).OrderBy(each => each.Middle.Y);
        foreach (var layer in tiles.GroupBy(each => each.Tile.Position.LayerId).OrderByDescending(layer => layer.Key)
            .TakeWhile(layer => layer.Key >= selectedLayer))
        {
            var isDimmed = selectedLayer >= 0 && layer.Key > selectedLayer;
            using var blur = new SKPaint { Color = shadowColor, IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 12) };
            foreach (var (_, middle) in layer) DrawBlock(canvas, blur, new(middle.X + 5, middle.Y + 20), scaler.TileSize);
            foreach (var (tile, middle) in layer) DrawTile(canvas, tile, new(middle.X, middle.Y), scaler.TileSize, isDimmed);
            if (!isDimmed) foreach (var (tile, middle) in layer) DrawChain(canvas, tile, new(middle.X, middle.Y), scaler.TileSize);
        }
    }

    static void DrawTile(SKCanvas canvas, BoardLayout.Tile tile, SKPoint middle, float size, bool isDimmed)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = edgeColor };
        DrawBlock(canvas, paint, middle + new SKPoint(0, 0.04f * size), size);
        paint.Color = isDimmed ? dimmedColor : tile.Effect switch
        {
            TileEffectType.Unknown => new(0xFF7A55B5),
            TileEffectType.Crate => new(0xFFB4610F),
            TileEffectType.Ice => new(0xFF4FB3D9),
            TileEffectType.Stack => new(0xFFF59A23),
            _ => layerColors[Math.Min(tile.Position.LayerId, layerColors.Length - 1)],
        };
        DrawBlock(canvas, paint, middle - new SKPoint(0, 0.04f * size), size);
    }

    static void DrawChain(SKCanvas canvas, BoardLayout.Tile tile, SKPoint middle, float size)
    {
        if (tile.Effect != TileEffectType.Link) return;
        using var paint = new SKPaint { IsAntialias = true, Color = chainColor, StrokeWidth = 0.3f * size, StrokeCap = SKStrokeCap.Round };
        var (x, y) = tile.Cell.EffectDirection.Step();
        canvas.DrawLine(middle, middle + new SKPoint(x * size, -y * size), paint);
    }

    static void DrawBlock(SKCanvas canvas, SKPaint paint, SKPoint middle, float size) =>
        canvas.DrawRoundRect(middle.X - 0.49f * size, middle.Y - 0.49f * size, 0.98f * size, 0.98f * size, 0.18f * size, 0.18f * size, paint);
}
