using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Shows the number of collected pieces, such as "5/9".</summary>
public sealed class CountLabel : Skin
{
    readonly Label label;

    public CountLabel(CollectionItemData theme) : base("kit/label")
    {
        Anchor = Anchor.Top;
        Size = new(112, 52);
        Children = [label = new(Format(theme.TotalCollectedPieces), Look.SmallText) { Anchor = Anchor.Center }];
    }

    public float LetterSize { init => label.Style = Look.SmallText with { Size = value }; }

    public int Count { set => label.Text = Format(value); }

    public static string Format(int count) => $"{count}/{CollectionItemData.Pieces}";
}
