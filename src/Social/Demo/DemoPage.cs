using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Social;

/// <summary>A page of the test screen: input fields, commands, and the results below them.</summary>
abstract class DemoPage : Box
{
    const int FieldColumns = 2, CommandColumns = 4;
    const float FieldHeight = 92, CommandHeight = 78, Gap = 10;

    readonly ListView<DemoLine> lineList = new(() => new DemoRow()) { Gap = 8, Anchor = Anchor.Fill, Children = [new ScrollBar()] };

    protected DemoPage() => (Anchor, Name) = (Anchor.Fill, GetType().Name);

    protected virtual IReadOnlyList<Box> Fields => [];
    protected abstract IReadOnlyList<(string Name, Action Run)> Commands { get; }

    protected IEnumerable<DemoLine> Lines { set => lineList.Items = [.. value]; }

    protected override void OnCreate()
    {
        var fieldsBottom = AddGrid(FieldColumns, FieldHeight, 0, Fields);
        var commandsBottom = AddGrid(CommandColumns, CommandHeight, fieldsBottom,
            [.. Commands.Select(each => new PushButton(each.Name, Look.Sky) { OnClick = each.Run })]);
        (lineList.Size, lineList.Y) = (new(0, -commandsBottom), commandsBottom / 2);
        Add(lineList);
    }

    /// <summary>Shows the lines for an answer, or its error.</summary>
    protected void Show<T>(Answer<T> answer, Func<T, IEnumerable<DemoLine>> createLines) =>
        Lines = answer.Succeeded ? createLines(answer.Value).DefaultIfEmpty(new("Nothing there")) : [new(answer.Error)];

    /// <summary>Arranges the boxes in a grid, and returns the Y coordinate at which the content below it begins.</summary>
    float AddGrid(int columns, float height, float top, IReadOnlyList<Box> boxes)
    {
        if (boxes.Count == 0) return top;
        var width = (FindParent<Box>()!.Width - Gap * (columns - 1)) / columns;
        foreach (var box in boxes) box.Size = new(width, height);
        Add(new Grid
        {
            Anchor = Anchor.Top, Pivot = new(0.5f, 0), Y = top, Columns = columns, CellSize = new(width, height), Gap = new(Gap, Gap),
            Children = boxes,
        });
        return top + (boxes.Count + columns - 1) / columns * (height + Gap) + Gap;
    }
}
