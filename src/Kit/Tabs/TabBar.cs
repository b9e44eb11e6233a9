using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The bar along the lower edge of the canvas. A green light slides below the chosen tab.</summary>
public sealed class TabBar : Box
{
    const float SlideTime = 0.3f;
    const float PlaceWidth = 216;

    readonly Tab[] tabs;
    readonly Image bar, light;

    public TabBar(params Tab[] tabs) : base("tabs")
    {
        this.tabs = tabs;
        Anchor = Anchor.Bottom;
        Pivot = new(0.5f, 1);
        Size = new(1080, 200);
        Children =
        [
            new Box { Anchor = Anchor.Fill, Y = -24, Children = [new SoftShadow()] },
            new Box { Anchor = Anchor.Fill, CatchesPointer = true },
            bar = new("kit/tab-bar") { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) },
            light = new("kit/tab-chosen") { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1) },
        ];
        for (var i = 0; i < tabs.Length; i++)
        {
            var (tab, index) = (tabs[i], i);
            tab.Size = new(PlaceWidth, 200);
            tab.Position = new(PlaceOf(i), 100);
            tab.Clicked += () => Choose(index);
            Add(tab);
        }
    }

    public IReadOnlyList<Tab> Tabs => tabs;

    /// <summary>A season's pictures of the bar and of the light below the chosen tab. What lies on them rises above the usual ones.</summary>
    public (string Bar, string Chosen) Dress
    {
        init
        {
            (bar.Picture, light.Picture) = (Picture.Find(value.Bar), Picture.Find(value.Chosen));
            (bar.Size, light.Size) = (bar.Picture.Size, light.Picture.Size);
        }
    }

    public int Chosen { get; private set; } = -1;

    /// <summary>Another tab was chosen, by a finger or by code; told its place, counted from 0.</summary>
    public event Action<int>? Changed;

    public void Choose(int index, bool isAnimated = true)
    {
        if (index == Chosen) return;
        Chosen = index;
        light.KillTweens();
        light.MoveXTo(PlaceOf(index), isAnimated ? SlideTime : 0);
        for (var i = 0; i < tabs.Length; i++) tabs[i].Show(i == index, isAnimated);
        if (isAnimated) Sounds.I.Play("Button2");
        Changed?.Invoke(index);
    }

    float PlaceOf(int index) => (index - (tabs.Length - 1) / 2f) * PlaceWidth;
}
