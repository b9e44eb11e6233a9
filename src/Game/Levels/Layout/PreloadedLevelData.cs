namespace Trillium.Levels;

/// <summary>The tiles of a level, with their positions and obstacles.</summary>
public sealed record PreloadedLevelData(PreloadedLevelData.Tile[] Tiles)
{
    public sealed record Tile(ElementPosition ElementPosition, TileData TileData, TileEffectType EffectType = TileEffectType.None);
}
