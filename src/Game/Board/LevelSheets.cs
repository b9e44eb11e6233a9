using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Gallery pictures with an overview of all boards.</summary>
static class LevelSheets
{
    const int Columns = 6, Rows = 8;
    /// <summary>The part of the canvas that contains a board.</summary>
    static readonly Rect boardArea = new(0, 200, 1080, 1160);

    public static void Register(Gallery gallery)
    {
        var count = new LevelDatabase(Content.Folder).DefaultLevel.TotalLevelCount;
        foreach (var sheet in Enumerable.Range(1, count).Chunk(Columns * Rows))
            gallery.Add($"levels-{sheet[0]:000}", () => DrawSheet(sheet), isInGame: false);
    }

    static IEnumerator<Wait> DrawSheet(int[] numbers)
    {
        BoardGallery.SkipToLevel(numbers[0]);
        var sheet = Game.Current.Root.Add(new Canvas { Children = [new Fill { Anchor = Anchor.Fill, Tint = "#9CCB94" }] });
        var cell = Canvas.DesignSize / new Vector2(Columns, Rows);
        var scale = MathF.Min(cell.X / boardArea.Width, cell.Y / boardArea.Height) * 0.96f;
        foreach (var (i, number) in numbers.Index())
        {
            var corner = new Vector2(i % Columns, i / Columns) * cell;
            sheet.Add(new Label($"{number}", Look.Text with { Size = 24 }) { Anchor = Anchor.TopLeft, Position = corner + new Vector2(24, 24) });
            var board = CreateBoard(number - 1);
            board.Position = corner + new Vector2((cell.X - boardArea.Width * scale) / 2, 42) - boardArea.Position * scale;
            board.Zoom = scale;
            board.Dock.Active = false;
            sheet.Add(board);
        }
        yield return Wait.Seconds(2);
    }

    static LevelController CreateBoard(int index)
    {
        var database = Game.Current.Get<LevelDatabase>();
        var level = database.GetLevelData(index)!;
        return new(level, TileDealer.Deal(level, database.AvailableForLevel(level, 0), Game.Current.Random), BoardSettings.Current);
    }
}
