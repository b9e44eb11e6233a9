using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The tab bar at the lower edge of the canvas, with a highlight behind the selected tab.</summary>
public sealed class TabBar : Box
{
    const float SlideTime = 0.3f;
    const float TabWidth = 216;

    readonly Tab[] tabs;
    readonly Image bar, highlight;

    public TabBar(params Tab[] tabs) : base("tabs")
    {
        this.tabs = tabs;
        Anchor = Anchor.Bottom;
        Pivot = new(0.5f, 1);
        Size = new(1080, 200);
        // The highlight is wider than a tab, so behind the first and last one it ends beside the canvas.
        ExceedsCanvas = true;
        Children =
        [
            new Box { Anchor = Anchor.Fill, Y = -24, Children = [new SoftShadow()] },
            new Box { Anchor = Anchor.Fill, CatchesPointer = true },
            bar = new("kit/tab-bar") { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), ContinuesBelow = true },
            highlight = new("kit/tab-chosen") { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), ContinuesBelow = true },
        ];
        for (var i = 0; i < tabs.Length; i++)
        {
            var (tab, index) = (tabs[i], i);
            tab.Size = new(TabWidth, 200);
            tab.Position = new(GetTabX(i), 100);
            tab.Clicked += () => Select(index);
            Add(tab);
        }
    }

    public IReadOnlyList<Tab> Tabs => tabs;

    /// <summary>Names of the pictures for the bar and for the highlight of the selected tab.</summary>
    public (string Bar, string Highlight) Pictures
    {
        init
        {
            (bar.Picture, highlight.Picture) = (Picture.Find(value.Bar), Picture.Find(value.Highlight));
            (bar.Size, highlight.Size) = (bar.Picture.Size, highlight.Picture.Size);
        }
    }

    public int SelectedIndex { get; private set; } = -1;

    /// <summary>Raised when another tab is selected, by the player or by code, with its index.</summary>
    public event Action<int>? SelectionChanged;

    public void Select(int index, bool isAnimated = true)
    {
        if (index == SelectedIndex) return;
        SelectedIndex = index;
        highlight.KillTweens();
        highlight.MoveXTo(GetTabX(index), isAnimated ? SlideTime : 0);
        for (var i = 0; i < tabs.Length; i++) tabs[i].SetSelected(i == index, isAnimated);
        if (isAnimated) Sounds.I.Play("Button2");
        SelectionChanged?.Invoke(index);
    }

    float GetTabX(int index) => (index - (tabs.Length - 1) / 2f) * TabWidth;
}
