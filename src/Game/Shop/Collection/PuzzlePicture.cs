using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A picture in the making: the pieces that were found, and the empty places of the others, through which it shines faintly.</summary>
public sealed class PuzzlePicture : Box
{
    const float CoverAlpha = 0.92f, SeamTime = 0.6f;

    readonly Skin seams = new("collection/pieces#seams");
    readonly Skin?[] covers = new Skin?[CollectionItemData.Pieces];

    /// <param name="missing">A piece that has not come yet, though it is the player's already.</param>
    public PuzzlePicture(CollectionItemData theme, int? missing = null) : base(theme.ThemeTitle)
    {
        Children = [new Skin(theme.Picture), seams];
        var empty = theme.Status == ThemeStatus.Progress ? theme.MissingPieces : [];
        foreach (var piece in empty.Concat(missing is { } late ? [late] : []))
            covers[piece] = Add(new Skin(new ThemePiece(theme, piece).Part("cover")) { Alpha = CoverAlpha });
        seams.Active = covers.Any(cover => cover is not null);
    }

    /// <summary>A piece has fallen into its place.</summary>
    public void Lay(int piece)
    {
        covers[piece]?.Destroy();
        covers[piece] = null;
        if (covers.All(cover => cover is null)) seams.FadeTo(0, SeamTime).After(SeamTime);
    }
}
