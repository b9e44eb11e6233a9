using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Overview pictures of all levels that <c>./tool gallery</c> draws for developers.</summary>
static class LevelSheets
{
    const int Columns = 6, Rows = 8;
    /// <summary>The part of the canvas that contains a board.</summary>
    static readonly Rect boardArea = new(0, 200, 1080, 1160);

    public static void Register(Gallery gallery)
    {
        var count = new LevelDatabase(Content.Folder).DefaultLevel.TotalLevelCount;
        foreach (var levelNumbers in Enumerable.Range(1, count).Chunk(Columns * Rows))
            gallery.Add($"levels-{levelNumbers[0]:000}", () => DrawSheet(levelNumbers), isGameScreen: false);
    }

    static IEnumerator<Wait> DrawSheet(int[] levelNumbers)
    {
        BoardGallery.SkipToLevel(levelNumbers[0]);
        var sheet = Game.Current.Root.Add(new Canvas { Children = [new Fill { Anchor = Anchor.Fill, Tint = "#9CCB94" }] });
        var cellSize = Canvas.DesignSize / new Vector2(Columns, Rows);
        var scale = MathF.Min(cellSize.X / boardArea.Width, cellSize.Y / boardArea.Height) * 0.96f;
        foreach (var (i, levelNumber) in levelNumbers.Index())
        {
            var corner = new Vector2(i % Columns, i / Columns) * cellSize;
            sheet.Add(new Label($"{levelNumber}", Look.Text with { Size = 24 }) { Anchor = Anchor.TopLeft, Position = corner + new Vector2(24, 24) });
            var board = CreateBoard(levelNumber - 1);
            board.Position = corner + new Vector2((cellSize.X - boardArea.Width * scale) / 2, 42) - boardArea.Position * scale;
            board.Zoom = scale;
            board.Dock.Active = false;
            sheet.Add(board);
        }
        yield return Wait.Seconds(2);
    }

    static LevelController CreateBoard(int levelIndex)
    {
        var database = Game.Current.Get<LevelDatabase>();
        var layout = database.GetLevelData(levelIndex)!;
        return new(layout, TileDealer.Deal(layout, database.AvailableForLevel(layout, 0), Game.Current.Random), BoardSettings.Current);
    }
}
