using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>A page of text that covers the screen until the player closes it.</summary>
public sealed class TextPage : Canvas
{
    const float FadeTime = 0.2f;

    IDisposable? inputShield;

    TextPage(string title, string text, Box? footer) : base(title)
    {
        Layer = Layers.Page;
        Children =
        [
            new BlurredBackground(),
            new Panel(title)
            {
                Y = 950, Size = new(980, 1700), OnClose = Close,
                Children =
                [
                    // The text fades out at the bottom, so that no line is cut off.
                    new ScrollView
                    {
                        Position = new(-14, footer is null ? 890 : 820), Size = new(740, footer is null ? 1270 : 1130), SpaceAfter = 90,
                        Content = new TextColumn(text, 730),
                        Children = [new Skin("kit/paper-mist") { Anchor = Anchor.FillBottom, Pivot = new(0.5f, 1), Size = new(0, 110) },
                            new ScrollBar()],
                    },
                    new Box { Y = 1475, Children = [footer ?? new()] },
                ],
            },
        ];
    }

    /// <summary>Opens a page, unless one with this title is already open. Below the text, there is space for a <paramref name="footer"/> of 730 x 120
    /// canvas units.</summary>
    /// <param name="textName">Name of the text file.</param>
    public static void Open(string title, string textName, Box? footer = null)
    {
        var persistent = Game.Current.Persistent;
        if (persistent.Children.Any(node => node is TextPage { Name: var name } && name == title)) return;
        persistent.Add(new TextPage(title, PageText.Read(textName), footer));
    }

    protected override void OnCreate()
    {
        inputShield = Game.Find<StateManager>()?.EnableShield();
        Alpha = 0;
        this.FadeTo(1, FadeTime).InRealTime();
    }

    protected override void OnFrame()
    {
        if (Game.IsBackPressed) Close();
    }

    protected override void OnDestroy() => inputShield?.Dispose();

    void Close()
    {
        AcceptsInput = false;
        this.FadeTo(0, FadeTime).InRealTime().Then(() => Destroy());
    }
}
