using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A picture in the collection, which can have covers over missing pieces.</summary>
public sealed class PuzzlePicture : Box
{
    const float CoverAlpha = 0.92f, SeamFadeTime = 0.6f;

    readonly Skin seams = new("collection/pieces#seams");
    readonly Skin?[] covers = new Skin?[CollectionItemData.PieceCount];

    /// <param name="pieceToAdd">Index of a piece to cover although the player has found it, because an animation will add it. Null for none.</param>
    public PuzzlePicture(CollectionItemData item, int? pieceToAdd = null) : base(item.ThemeTitle)
    {
        Children = [new Skin(item.Picture), seams];
        var missingPieceIndices = item.Status == ThemeStatus.Progress ? item.MissingPieceIndices : [];
        foreach (var pieceIndex in missingPieceIndices.Concat(pieceToAdd is { } index ? [index] : []))
            covers[pieceIndex] = Add(new Skin(new ThemePiece(item, pieceIndex).GetLayerName("cover")) { Alpha = CoverAlpha });
        seams.Active = covers.Any(cover => cover is not null);
    }

    public void Uncover(int pieceIndex)
    {
        covers[pieceIndex]?.Destroy();
        covers[pieceIndex] = null;
        if (covers.All(cover => cover is null)) seams.FadeTo(0, SeamFadeTime).After(SeamFadeTime);
    }
}
