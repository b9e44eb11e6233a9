using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A row of an open <see cref="DropDown"/>.</summary>
sealed class DropDownRow : ListRow<DropDownItem>
{
    public const float RowHeight = 84;

    readonly Func<int> getHighlightedIndex;
    readonly Skin highlight;
    readonly Icon icon;
    readonly Label label;

    public DropDownRow(float width, Func<int> getHighlightedIndex, Action<int> onSelected)
    {
        this.getHighlightedIndex = getHighlightedIndex;
        Size = new(width, RowHeight);
        Children =
        [
            highlight = new("kit/row-leaf"),
            new Box { Anchor = Anchor.Left, X = 50, Size = new(56, 56), Children = [icon = new("icons/globe")] },
            label = new("", Look.Text with { Size = 36 })
            {
                Anchor = Anchor.Fill, Size = new(-120, 0), X = 40, Align = TextAlign.Left, ShrinksToFit = true,
            },
        ];
        Clicked += () => onSelected(ItemIndex);
    }

    protected override void Show(DropDownItem item)
    {
        Name = label.Text = item.Text;
        highlight.Active = ItemIndex == getHighlightedIndex();
        icon.Active = item.Icon.Length > 0;
        if (icon.Active) icon.Picture = Picture.Find(item.Icon);
    }
}
