using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Shows how many pieces of a picture the player has found, such as "5/9".</summary>
public sealed class PieceCountLabel : Skin
{
    readonly Label label;

    public PieceCountLabel(CollectionItemData item) : base("kit/label")
    {
        Anchor = Anchor.Top;
        Size = new(112, 52);
        Children = [label = new(Format(item.TotalCollectedPieces), Look.SmallText) { Anchor = Anchor.Center }];
    }

    public float FontSize { init => label.Style = Look.SmallText with { Size = value }; }

    public int Count { set => label.Text = Format(value); }

    public static string Format(int count) => $"{count}/{CollectionItemData.PieceCount}";
}
