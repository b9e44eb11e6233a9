namespace Trillium.Shop;

/// <summary>One of the nine pieces of a picture in the collection.</summary>
/// <param name="Index">Index of the piece, from 0, row by row.</param>
public readonly record struct ThemePiece(CollectionItemData Theme, int Index)
{
    /// <summary>Returns the picture name of one of the piece's layers. The kind is "cut" (shape), "cover", "rim" or "glow".</summary>
    public string GetLayerName(string kind) => $"collection/pieces#{kind}-{Index + 1}";
}
