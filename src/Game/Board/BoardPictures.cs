using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

static class BoardPictures
{
    static readonly string[] ground = ["..###..", ".#####.", "#######", "#######", "#######", ".#####.", "..###.."];
    static readonly string[] middle = [".####.", "##..##", "#....#", "#....#", "##..##", ".####."];
    static readonly string[] top = ["...#...", ".......", ".......", ".......", ".......", ".......", "...#..."];

    public static void Hang(Gallery gallery)
    {
        gallery.Add("level", () => Steps());
    }

    static Layer Lay(string[] rows) => new([.. rows.Reverse().Select(row => new LayerRow([.. row.Select(c => new CellData(c == '#'))]))]);

    static IEnumerator<Wait> Steps()
    {
        var database = new LevelDatabase(Content.Folder);
        var data = new LevelData { BottomLayerWidth = 7, BottomLayerHeight = 7, ElementsPerLevel = 12, Layers = [Lay(top), Lay(middle), Lay(ground)] };
        var random = new Random(3);
        var root = Player.Current.Root;
        root.Add(new Canvas { Children = [new Skin("scenes/glade")] });
        var level = root.Add(new LevelController(data, TileDealer.Deal(data, database.AvailableForLevel(data, 0), random), new()));
        yield return Wait.Until(() => !level.IsBusy);
        for (var i = 0; i < 4; i++)
        {
            level.Tap(level.FreeTiles.First());
            yield return Wait.Seconds(0.5f);
        }
        yield return Wait.Seconds(1f);
    }
}
