namespace Trillium.Levels;

/// <summary>The very first board, laid by hand for the lesson: two rows of three, one kind each. It cannot be lost.</summary>
public static class FirstLevel
{
    const int Width = 3, Height = 2, TaughtLayer = 1;

    /// <summary>The taught rows lie on the second layer; the top one is empty.</summary>
    public static LevelData Data { get; } = new()
    {
        BottomLayerWidth = Width,
        BottomLayerHeight = Height,
        ElementsPerLevel = 2,
        Layers = [Filled(Width - 1, Height - 1, false), Filled(Width, Height, true)],
    };

    /// <summary>The lower row is taught first.</summary>
    public static PreloadedLevelData Placement(LevelDatabase database)
    {
        TileData Usual(string name) => database.Tiles.First(kind => kind.IconName == name);
        TileData[] kinds = database.GetTutorialLowTile() is { } low && database.GetTutorialHighTile() is { } high
            ? [low, high]
            : [Usual("trillium"), Usual("blueberry")];
        return new(
        [
            .. from row in Enumerable.Range(0, Height)
               from column in Enumerable.Range(0, Width)
               select new PreloadedLevelData.Tile(new(column, row, TaughtLayer), kinds[row]),
        ]);
    }

    static Layer Filled(int width, int height, bool isFilled) =>
        new([.. Enumerable.Range(0, height).Select(_ => new LayerRow([.. Enumerable.Repeat(new CellData(isFilled), width)]))]);
}
