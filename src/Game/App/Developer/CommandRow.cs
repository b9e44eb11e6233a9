using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>A line of the developer panel. What it shows is always up to date.</summary>
sealed class CommandRow : Box
{
    readonly Func<string> read;
    readonly Label value;

    public CommandRow(string name, Func<string> read, (string Name, Action Do)[] commands) : base(name)
    {
        this.read = read;
        Size = new(830, 110);
        Children =
        [
            new Skin("kit/row"),
            Line(name, Look.Ink, -20),
            value = Line("", Look.Leaf.Mid, 20),
            new Box
            {
                Anchor = Anchor.Right, X = -30 - commands.Length * 62,
                Children =
                [
                    new Row
                    {
                        Gap = 10,
                        Children = [.. commands.Select(each => new PushButton(each.Name, Look.Sky) { Size = new(114, 62), OnClick = each.Do })],
                    },
                ],
            },
        ];
    }

    protected override void OnFrame() => value.Text = read();

    static Label Line(string text, Color color, float y) => new(text, Look.Text with { Size = 31, Top = color })
    {
        Anchor = Anchor.Left, Pivot = new(0, 0.5f), Position = new(34, y), Hugs = true,
    };
}
