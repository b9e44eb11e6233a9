using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows the selected item; a click opens or closes the list of all items.</summary>
public sealed class DropDown : Control
{
    /// <summary>Maximum number of letters in one line. A longer text is smaller and has two lines.</summary>
    const int MaxLineLength = 15;

    readonly Label label;
    readonly Icon icon;

    public DropDown(IReadOnlyList<DropDownItem> items) : base("drop-down")
    {
        Items = items;
        Size = new(480, 92);
        Children =
        [
            new Skin("kit/field"),
            new Box { Anchor = Anchor.Left, X = 66, Size = new(60, 60), Children = [icon = new("icons/globe")] },
            label = new("", Look.Text)
            {
                Anchor = Anchor.Fill, Size = new(-206, 0), X = 12, Align = TextAlign.Left, ShrinksToFit = true, IsPlainText = true,
            },
            new Image("icons/down") { Anchor = Anchor.Right, X = -56, Size = new(54, 54) },
            new PressEffect(),
        ];
        Clicked += () =>
        {
            var canvas = FindParent<Canvas>()!;
            if (canvas.Find<DropDownList>() is { } openList) openList.Destroy();
            else canvas.Add(new DropDownList(this));
        };
        SelectedIndex = 0;
    }

    public IReadOnlyList<DropDownItem> Items { get; }

    /// <summary>Index of the selected item. Setting it does not raise <see cref="SelectionChanged"/>.</summary>
    public int SelectedIndex
    {
        get;
        set
        {
            field = value;
            var item = Items[value];
            label.Text = item.Text;
            label.Wraps = item.Text.Length > MaxLineLength;
            label.Style = label.Wraps ? Look.Text with { Size = 29 } : Look.Text;
            icon.Active = item.Icon.Length > 0;
            if (icon.Active) icon.Picture = Picture.Find(item.Icon);
        }
    }

    /// <summary>Raised when the player has selected another item.</summary>
    public event Action<int>? SelectionChanged;

    internal void Select(int index)
    {
        if (index == SelectedIndex) return;
        SelectedIndex = index;
        SelectionChanged?.Invoke(index);
    }
}
