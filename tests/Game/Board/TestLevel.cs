using Trillium.Board;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Tests;

/// <summary>A small level described by text. Each layer is a string, the topmost first, with its rows from top to bottom, separated by "/". A cell is
/// "." if empty, or one letter for each tile in it, followed by the sign of its obstacle: "?" hidden picture, "#" crate, "*" ice, "&gt;" a chain to
/// the right, "^" a chain upwards.</summary>
sealed class TestLevel
{
    const string Kinds = "abcdefghi";

    public TestLevel(params string[] layers) : this(new BoardSettings(), layers) { }

    public TestLevel(BoardSettings settings, params string[] layers)
    {
        Input = new(Game);
        List<PreloadedLevelData.Tile> tiles = [];
        var parsed = new Layer[layers.Length];
        for (var layer = 0; layer < layers.Length; layer++)
        {
            var rows = layers[layer].Split('/').Reverse().Select(row => row.Split(' ', StringSplitOptions.RemoveEmptyEntries)).ToArray();
            parsed[layer] = new([.. rows.Select((row, y) => new LayerRow([.. row.Select((cell, x) => ParseCell(cell, new(x, y, layer), tiles))]))]);
        }
        var level = new LevelData { BottomLayerWidth = parsed[^1].AmountOfColumns, BottomLayerHeight = parsed[^1].AmountOfRows, Layers = parsed };
        Level = Game.Root.Add(new LevelController(level, new([.. tiles]), settings));
        Level.Won += () => Result += "won";
        Level.Lost += () => Result += "lost";
        Input.WaitUntil(() => !Level.IsBusy);
    }

    public Game Game { get; } = new();
    public InputSimulator Input { get; }
    public LevelController Level { get; }
    /// <summary>"won" or "lost". Empty until the level has ended.</summary>
    public string Result { get; private set; } = "";

    /// <summary>The letters of the tiles in the dock, from left to right.</summary>
    public string Dock => string.Concat(Level.Dock.Tiles.Select(docked => docked.Tile.Name));

    /// <summary>The letters of the tiles that can be taken, in alphabetical order.</summary>
    public string FreeTiles => string.Concat(Level.FreeTiles.Select(tile => tile.Name).Order());

    /// <summary>Taps one tile for each letter, one per frame. Returns false as soon as a tile cannot be taken.</summary>
    public bool Tap(string kinds) => kinds.All(kind =>
    {
        var isAccepted = Level.FreeTiles.FirstOrDefault(tile => tile.Name == $"{kind}") is { } tile && Level.Tap(tile);
        Input.Wait();
        return isAccepted;
    });

    static CellData ParseCell(string cell, ElementPosition position, List<PreloadedLevelData.Tile> tiles)
    {
        if (cell == ".") return default;
        var letters = cell.TrimEnd('?', '#', '*', '>', '^');
        var effect = letters.Length > 1 ? TileEffectType.Stack : cell[^1] switch
        {
            '?' => TileEffectType.Unknown,
            '#' => TileEffectType.Crate,
            '*' => TileEffectType.Ice,
            '>' or '^' => TileEffectType.Link,
            _ => TileEffectType.None,
        };
        for (var i = 0; i < letters.Length; i++)
        {
            var kind = new TileData(Kinds.IndexOf(letters[i]), $"{letters[i]}", "tiles/00-garden/bee", 0);
            tiles.Add(new(position with { StackTileData = new(i, new(0, i)) }, kind, effect));
        }
        return new(true, effect, cell[^1] == '>' ? Direction.Right : Direction.Up, letters.Length - 1);
    }
}
