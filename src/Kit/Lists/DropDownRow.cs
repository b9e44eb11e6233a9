using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>One line of an open <see cref="DropDown"/>.</summary>
sealed class ChoiceRow : ListRow<Choice>
{
    public const float LineHeight = 84;

    readonly Func<int> marked;
    readonly Skin light;
    readonly Icon icon;
    readonly Label label;

    /// <param name="marked">Answers which one is chosen, or would be by Enter.</param>
    public ChoiceRow(float width, Func<int> marked, Action<int> choose)
    {
        this.marked = marked;
        Size = new(width, LineHeight);
        Children =
        [
            light = new("kit/row-leaf"),
            new Box { Anchor = Anchor.Left, X = 50, Size = new(56, 56), Children = [icon = new("icons/globe")] },
            label = new("", Look.Text with { Size = 36 })
            {
                Anchor = Anchor.Fill, Size = new(-120, 0), X = 40, Align = TextAlign.Left, Shrinks = true,
            },
        ];
        Clicked += () => choose(ItemIndex);
    }

    protected override void Show(Choice choice)
    {
        Name = label.Text = choice.Text;
        light.Active = ItemIndex == marked();
        icon.Active = choice.Icon.Length > 0;
        if (icon.Active) icon.Picture = Picture.Find(choice.Icon);
    }
}
