using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Social;

/// <summary>A page of the test screen: input fields, commands, and the results below them.</summary>
abstract class DemoPage : Box
{
    const int FieldsPerLine = 2, CommandsPerLine = 4;
    const float FieldHeight = 92, CommandHeight = 78, Gap = 10;

    readonly ListView<DemoLine> lines = new(() => new DemoRow()) { Gap = 8, Anchor = Anchor.Fill, Children = [new ScrollBar()] };

    protected DemoPage() => (Anchor, Name) = (Anchor.Fill, GetType().Name);

    protected virtual IReadOnlyList<Box> Fields => [];
    protected abstract IReadOnlyList<(string Name, Action Run)> Commands { get; }

    protected IEnumerable<DemoLine> Lines { set => lines.Items = [.. value]; }

    protected override void OnCreate()
    {
        var fieldsBottom = ArrangeInLines(FieldsPerLine, FieldHeight, 0, Fields);
        var commandsBottom = ArrangeInLines(CommandsPerLine, CommandHeight, fieldsBottom,
            [.. Commands.Select(each => new PushButton(each.Name, Look.Sky) { OnClick = each.Run })]);
        (lines.Size, lines.Y) = (new(0, -commandsBottom), commandsBottom / 2);
        Add(lines);
    }

    /// <summary>Shows the lines for an answer, or its error.</summary>
    protected void Show<T>(Answer<T> answer, Func<T, IEnumerable<DemoLine>> createLines) =>
        Lines = answer.Succeeded ? createLines(answer.Value).DefaultIfEmpty(new("Nothing there")) : [new(answer.Error)];

    /// <summary>Arranges boxes in lines, and returns where the next line begins.</summary>
    float ArrangeInLines(int perLine, float height, float top, IReadOnlyList<Box> boxes)
    {
        if (boxes.Count == 0) return top;
        var width = (FindParent<Box>()!.Width - Gap * (perLine - 1)) / perLine;
        foreach (var box in boxes) box.Size = new(width, height);
        Add(new Grid
        {
            Anchor = Anchor.Top, Pivot = new(0.5f, 0), Y = top, Columns = perLine, CellSize = new(width, height), Gap = new(Gap, Gap),
            Children = boxes,
        });
        return top + (boxes.Count + perLine - 1) / perLine * (height + Gap) + Gap;
    }
}
