namespace Trillium.Levels;

/// <summary>Tiles that are placed by hand instead of dealt.</summary>
public sealed record PreloadedLevelData(PreloadedLevelData.Tile[] Tiles)
{
    public sealed record Tile(ElementPosition ElementPosition, TileData TileData, TileEffectType EffectType = TileEffectType.None);
}
