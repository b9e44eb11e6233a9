namespace Trillium.Levels;

/// <summary>The first level, which is made for a lesson: two rows of three equal tiles.</summary>
public static class FirstLevel
{
    const int Width = 3, Height = 2, TileLayer = 1;

    /// <summary>The tiles are on the bottom layer. The top layer is empty.</summary>
    public static LevelData Data { get; } = new()
    {
        BottomLayerWidth = Width,
        BottomLayerHeight = Height,
        ElementsPerLevel = 2,
        Layers = [CreateLayer(Width - 1, Height - 1, false), CreateLayer(Width, Height, true)],
    };

    /// <summary>Creates the tiles: three of one kind in each row.</summary>
    public static PreloadedLevelData CreateTiles(LevelDatabase database)
    {
        TileData FindTile(string name) => database.Tiles.First(kind => kind.IconName == name);
        TileData[] kinds = database.GetTutorialLowTile() is { } low && database.GetTutorialHighTile() is { } high
            ? [low, high]
            : [FindTile("trillium"), FindTile("blueberry")];
        return new(
        [
            .. from row in Enumerable.Range(0, Height)
               from column in Enumerable.Range(0, Width)
               select new PreloadedLevelData.Tile(new(column, row, TileLayer), kinds[row]),
        ]);
    }

    static Layer CreateLayer(int width, int height, bool isFilled) =>
        new([.. Enumerable.Range(0, height).Select(_ => new LayerRow([.. Enumerable.Repeat(new CellData(isFilled), width)]))]);
}
