using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Two or more options side by side, one of which is selected.</summary>
public sealed class SegmentedControl : Box
{
    const float SlideTime = 0.2f;

    readonly Label[] labels;
    readonly Box highlight;

    public SegmentedControl(params string[] names) : base(string.Join(" | ", names))
    {
        labels = [.. names.Select(name => new Label(name, Look.Text) { Anchor = Anchor.Fill, Size = new(-30, 0), ShrinksToFit = true })];
        Size = new(640, 92);
        Children = [new Skin("kit/groove"), highlight = new() { Children = [new Skin("kit/groove-light")] }];
        for (var i = 0; i < names.Length; i++)
        {
            var index = i;
            Add(new Control(names[i]) { Anchor = GetAnchor(i), Children = [labels[i]], OnClick = () => Select(index) });
        }
        Select(0, isAnimated: false);
    }

    public int SelectedIndex { get; private set; } = -1;

    /// <summary>Shows a picture instead of the name of an option.</summary>
    public void ShowPicture(int index, string picture)
    {
        var segment = labels[index].Parent!;
        labels[index].Text = "";
        (segment.FindAll<Icon>().FirstOrDefault() ?? segment.Add(new Box { Anchor = Anchor.Center, Size = new(58, 58) }).Add(new Icon(picture)))
            .Picture = Picture.Find(picture);
    }

    /// <summary>Raised when the selection has changed, by the player or by code, with the new index.</summary>
    public event Action<int>? SelectionChanged;

    public void Select(int index, bool isAnimated = true)
    {
        if (index == SelectedIndex) return;
        SelectedIndex = index;
        for (var i = 0; i < labels.Length; i++) labels[i].Style = i == index ? Look.Title(Look.Leaf, 40) : Look.Text;
        var from = highlight.Anchor;
        var to = GetAnchor(index);
        if (!isAnimated) highlight.Anchor = to;
        else
        {
            Sounds.I.Play("Button2");
            Scope.Change(0, 1, SlideTime, progress => highlight.Anchor = new(
                Vector2.Lerp(from.Min, to.Min, progress), Vector2.Lerp(from.Max, to.Max, progress)));
        }
        SelectionChanged?.Invoke(index);
    }

    Anchor GetAnchor(int index) => new(new(index / (float)labels.Length, 0), new((index + 1) / (float)labels.Length, 1));
}
