using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>A row of the developer panel: a name, a current value and command buttons.</summary>
sealed class CommandRow : Box
{
    const float RowHeight = 110, FieldHeight = 96;
    const float ButtonWidth = 114, LongButtonWidth = 164, Gap = 10;

    readonly Func<string> getValue;
    readonly Label valueLabel;

    public CommandRow(string name, Func<string> getValue, (string Name, Action Do)[] commands) : base(name)
    {
        this.getValue = getValue;
        Size = new(830, RowHeight);
        var buttonsWidth = commands.Sum(each => GetButtonWidth(each.Name) + Gap);
        var textWidth = Width - 70 - buttonsWidth;
        Children =
        [
            new Skin("kit/row"),
            CreateLabel(name, Look.Ink, 35, textWidth),
            valueLabel = CreateLabel("", Look.Leaf.Mid, 75, textWidth),
            new Box
            {
                Anchor = Anchor.TopRight, Position = new(-25 - buttonsWidth / 2, RowHeight / 2),
                Children =
                [
                    new Row
                    {
                        Gap = Gap,
                        Children = [.. commands.Select(each =>
                            new PushButton(each.Name, Look.Sky) { Size = new(GetButtonWidth(each.Name), 62), OnClick = each.Do })],
                    },
                ],
            },
        ];
    }

    /// <summary>Text field at the bottom of the row; null for none.</summary>
    public InputField? Field
    {
        init
        {
            if (value is null) return;
            Height += FieldHeight;
            (value.Anchor, value.Size, value.Y) = (Anchor.Bottom, new(Width - 50, 76), -FieldHeight / 2 - 8);
            Add(value);
        }
    }

    protected override void OnFrame() => valueLabel.Text = getValue();

    static float GetButtonWidth(string text) => text.Length > 5 ? LongButtonWidth : ButtonWidth;

    static Label CreateLabel(string text, Color color, float y, float width) => new(text, Look.Text with { Size = 31, Top = color })
    {
        Anchor = Anchor.TopLeft, Pivot = new(0, 0.5f), Position = new(34, y), Size = new(width, 42), Align = TextAlign.Left, ShrinksToFit = true,
    };
}
