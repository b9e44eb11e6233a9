using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>A line of the developer panel. What it shows is always up to date.</summary>
sealed class CommandRow : Box
{
    const float LineHeight = 110, FieldHeight = 96;
    const float ButtonWidth = 114, LongWidth = 164, Gap = 10;

    readonly Func<string> read;
    readonly Label state;

    public CommandRow(string name, Func<string> read, (string Name, Action Do)[] commands) : base(name)
    {
        this.read = read;
        Size = new(830, LineHeight);
        var buttons = commands.Sum(each => WidthOf(each.Name) + Gap);
        var room = Width - 70 - buttons;
        Children =
        [
            new Skin("kit/row"),
            Line(name, Look.Ink, 35, room),
            state = Line("", Look.Leaf.Mid, 75, room),
            new Box
            {
                Anchor = Anchor.TopRight, Position = new(-25 - buttons / 2, LineHeight / 2),
                Children =
                [
                    new Row
                    {
                        Gap = Gap,
                        Children = [.. commands.Select(each =>
                            new PushButton(each.Name, Look.Sky) { Size = new(WidthOf(each.Name), 62), OnClick = each.Do })],
                    },
                ],
            },
        ];
    }

    /// <summary>Where the commands read what they are about.</summary>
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

    protected override void OnFrame() => state.Text = read();

    static float WidthOf(string word) => word.Length > 5 ? LongWidth : ButtonWidth;

    static Label Line(string text, Color color, float y, float room) => new(text, Look.Text with { Size = 31, Top = color })
    {
        Anchor = Anchor.TopLeft, Pivot = new(0, 0.5f), Position = new(34, y), Size = new(room, 42), Align = TextAlign.Left, Shrinks = true,
    };
}
