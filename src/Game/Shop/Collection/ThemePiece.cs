namespace Trillium.Shop;

/// <summary>A piece of a picture.</summary>
/// <param name="Index">Its place, counted from 0, row by row.</param>
public readonly record struct ThemePiece(CollectionItemData Theme, int Index)
{
    /// <summary>A part of the drawing of all pieces: its shape, what covers its place, its rim.</summary>
    public string Part(string kind) => $"collection/pieces#{kind}-{Index + 1}";
}
