using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Something to read, over everything else until it is closed.</summary>
public sealed class TextPage : Canvas
{
    const float FadeTime = 0.2f;

    IDisposable? shield;

    TextPage(string title, string text, Box? foot) : base(title)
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
                    // Lines sink into the paper before they reach its foot, so that none is cut in half.
                    new ScrollView
                    {
                        Position = new(-14, foot is null ? 890 : 820), Size = new(740, foot is null ? 1270 : 1130), After = 90,
                        Content = new TextColumn(text, 730),
                        Children = [new Skin("kit/paper-mist") { Anchor = Anchor.FillBottom, Pivot = new(0.5f, 1), Size = new(0, 110) },
                            new ScrollBar()],
                    },
                    new Box { Y = 1475, Children = [foot ?? new()] },
                ],
            },
        ];
    }

    /// <summary>Shows the text of that name; one that is open already stays.</summary>
    /// <param name="title">What stands over it.</param>
    /// <param name="text">Its name among the texts.</param>
    /// <param name="foot">Something to be set below it, 730 x 120.</param>
    public static void Open(string title, string text, Box? foot = null)
    {
        var lasting = Game.Current.Lasting;
        if (lasting.Children.Any(node => node is TextPage { Name: var name } && name == title)) return;
        lasting.Add(new TextPage(title, PageText.Read(text), foot));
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
