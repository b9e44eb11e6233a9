using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>The board in its notable moments.</summary>
static class BoardPictures
{
    public static readonly string[][] Ring =
    [
        ["...#...", ".......", ".......", ".......", ".......", ".......", "...#..."],
        [".####.", "##..##", "#....#", "#....#", "##..##", ".####."],
        ["..###..", ".#####.", "#######", "#######", "#######", ".#####.", "..###.."],
    ];

    static readonly string[][] garden =
    [
        ["......", "......", "......", "..##..", "......", "......"],
        ["??##**#", "#>.#.#^", "##+.+##", "xx#.#xx", "#*#?#*#", "##>.#>.", "#######"],
    ];

    public static void Hang(Gallery gallery)
    {
        gallery.Add("level", () => Play(Ring, 0.5f, "four tiles", 4));
        gallery.Add("level-obstacles", () => Play(garden, 0.5f, "none", 0));
        gallery.Add("level-flight", () => Play(Ring, 0.12f, "a tile in the air", 3));
    }

    static IEnumerator<Wait> Play(string[][] layers, float settle, string _, int taps)
    {
        GameData.SetLevel(23);
        var level = Lay(layers);
        yield return Wait.Until(() => !level.IsBusy);
        for (var i = 0; i < taps; i++)
        {
            if (i > 0) yield return Wait.Seconds(0.6f);
            level.Tap(level.FreeTiles.First());
        }
        yield return Wait.Seconds(settle);
    }

    public static LevelController Lay(string[][] layers)
    {
        var player = Player.Current;
        var data = new LevelData
        {
            BottomLayerWidth = layers[^1][0].Length, BottomLayerHeight = layers[^1].Length, ElementsPerLevel = 12,
            Layers = [.. layers.Select(rows => new Layer([.. rows.Reverse().Select(row => new LayerRow([.. row.Select(Cell)]))]))],
        };
        var game = GameController.Instance;
        game.LoadBackground();
        game.Page.SetStatePauseBtn(true);
        game.LoadCustomLevel(data, TileDealer.Deal(data, player.Get<LevelDatabase>().AvailableForLevel(data, 0), player.Random));
        return game.Level!;
    }

    static CellData Cell(char sign) => sign switch
    {
        '.' => default,
        '?' => new(true, TileEffectType.Unknown),
        'x' => new(true, TileEffectType.Crate),
        '*' => new(true, TileEffectType.Ice),
        '>' => new(true, TileEffectType.Link, Direction.Left),
        '^' => new(true, TileEffectType.Link, Direction.Up),
        '+' => new(true, TileEffectType.Stack, Direction.Up, 2),
        _ => new(true),
    };
}
