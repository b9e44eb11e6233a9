using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A picture with its collected pieces. Missing pieces are covered, and the picture is faintly visible through them.</summary>
public sealed class PuzzlePicture : Box
{
    const float CoverAlpha = 0.92f, SeamTime = 0.6f;

    readonly Skin seams = new("collection/pieces#seams");
    readonly Skin?[] covers = new Skin?[CollectionItemData.Pieces];

    /// <param name="missing">Piece to show as missing, although the player has it: an animation will add it.</param>
    public PuzzlePicture(CollectionItemData theme, int? missing = null) : base(theme.ThemeTitle)
    {
        Children = [new Skin(theme.Picture), seams];
        var empty = theme.Status == ThemeStatus.Progress ? theme.MissingPieces : [];
        foreach (var piece in empty.Concat(missing is { } index ? [index] : []))
            covers[piece] = Add(new Skin(new ThemePiece(theme, piece).Part("cover")) { Alpha = CoverAlpha });
        seams.Active = covers.Any(cover => cover is not null);
    }

    /// <summary>Uncovers a piece.</summary>
    public void Uncover(int piece)
    {
        covers[piece]?.Destroy();
        covers[piece] = null;
        if (covers.All(cover => cover is null)) seams.FadeTo(0, SeamTime).After(SeamTime);
    }
}
