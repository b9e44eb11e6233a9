using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Social;

sealed class DemoRow : PaperRow<DemoLine>
{
    const float CommandWidth = 140;

    readonly Label label;
    readonly Row buttons = new() { Anchor = Anchor.Right, Pivot = new(1, 0.5f), Gap = 8 };

    public DemoRow()
    {
        (Anchor, Size) = (Anchor.FillTop, new(-20, 96));
        Children =
        [
            label = new("", Look.Text with { Size = 28 }) { Anchor = Anchor.Fill, Y = -4, Align = TextAlign.Left, ShrinksToFit = true },
            new Box { Anchor = Anchor.Right, Position = new(-24, -4), Children = [buttons] },
        ];
    }

    protected override void Show(DemoLine line)
    {
        var commandsWidth = line.Commands.Length * (CommandWidth + 8);
        label.Text = line.Text;
        (label.Size, label.X) = (new(-70 - commandsWidth, 0), -commandsWidth / 2);
        buttons.DestroyChildren();
        foreach (var (name, run) in line.Commands) buttons.Add(new PushButton(name, Look.Leaf) { Size = new(CommandWidth, 56), OnClick = run });
    }
}
