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
            new Label(name, Look.Text with { Size = 32 }) { Anchor = Anchor.Left, Pivot = new(0, 0.5f), Position = new(34, -20), Hugs = true },
            value = new("", Look.Text with { Size = 30, Top = Look.Leaf.Mid }) { Anchor = Anchor.Left, Pivot = new(0, 0.5f), Position = new(34, 20), Hugs = true },
            new Box
            {
                Anchor = Anchor.Right, X = -30 - commands.Length * 62,
                Children =
                [
                    new Row
                    {
                        Gap = 10,
                        Children = [.. commands.Select(command => new PushButton(command.Name, Look.Sky) { Size = new(114, 62), OnClick = command.Do })],
                    },
                ],
            },
        ];
    }

    protected override void OnFrame() => value.Text = read();
}
