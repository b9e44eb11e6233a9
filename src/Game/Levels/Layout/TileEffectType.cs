namespace Trillium.Levels;

/// <summary>The obstacle on a tile. Level files contain these values.</summary>
public enum TileEffectType
{
    None = 0,
    /// <summary>Hides the tile's picture until the tile is taken.</summary>
    Unknown = 1,
    Crate = 2,
    Ice = 3,
    Link = 4,
    Stack = 5,
}
