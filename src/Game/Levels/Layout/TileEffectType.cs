namespace Trillium.Levels;

/// <summary>The obstacle that lies on a tile. The numbers are those of the level file.</summary>
public enum TileEffectType
{
    None = 0,
    Unknown = 1,
    Crate = 2,
    Ice = 3,
    Link = 4,
    Stack = 5,
}
