namespace Trillium.Tools;

/// <summary>Offset of a layer from the one below.</summary>
enum LayerOffset
{
    /// <summary>Half a tile sideways, and half a tile up or down.</summary>
    Diagonal,
    /// <summary>None: tiles lie exactly on top of each other.</summary>
    Straight,
    /// <summary>Half a tile sideways.</summary>
    Aside,
    /// <summary>Half a tile up or down.</summary>
    Vertical,
    /// <summary>Half a tile sideways, up or down. Tiles of one layer can differ.</summary>
    Either,
    /// <summary>The tiles bridge gaps between those below.</summary>
    Across,
}
