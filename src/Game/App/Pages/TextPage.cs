using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Something to read, over everything else until it is closed.</summary>
public sealed class TextPage : Canvas
{
    const float FadeTime = 0.2f;

    IDisposable? shield;

    TextPage(string title, string text) : base(title)
    {
        Layer = Layers.Page;
        Children =
        [
            new Veil(),
            new Panel(title)
            {
                Y = 950, Size = new(980, 1700), OnClose = Close,
                Children =
                [
                    new ScrollView
                    {
                        Position = new(-14, 890), Size = new(740, 1270), After = 40,
                        Content = new TextColumn(text, 730), Children = [new ScrollBar()],
                    },
                ],
            },
        ];
    }

    /// <summary>Shows the text of that name, in which {folder} stands for the game's own; one that is open already stays.</summary>
    public static void Open(string title, string text)
    {
        var lasting = Game.Current.Lasting;
        if (lasting.Children.Any(node => node is TextPage { Name: var name } && name == title)) return;
        lasting.Add(new TextPage(title, Content.Text(text).Replace("{folder}", Game.Current.Find<DataFolder>()?.Shared)));
    }

    protected override void OnCreate()
    {
        shield = Game.Find<StateManager>()?.EnableShield();
        Alpha = 0;
        this.FadeTo(1, FadeTime).InRealTime();
    }

    protected override void OnFrame()
    {
        if (Game.IsBackPressed) Close();
    }

    protected override void OnDestroy() => shield?.Dispose();

    void Close()
    {
        TakesInput = false;
        this.FadeTo(0, FadeTime).InRealTime().Then(() => Destroy());
    }
}
