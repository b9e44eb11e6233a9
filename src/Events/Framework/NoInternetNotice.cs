using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Tells for a moment that an event wants a network. Nothing waits for it.</summary>
public sealed class NoInternetNotice : Card
{
    const float StayTime = 2;

    NoInternetNotice()
    {
        Y = 900;
        Size = new(700, 510);
        Children =
        [
            new Image("icons/globe") { Y = 150, Size = new(170, 170) },
            new Label("Please check\nyour internet connection", Look.Text with { Size = 44 }) { Y = 330 },
        ];
    }

    public static void Show()
    {
        foreach (var former in Overlay.I.FindAll<NoInternetNotice>()) former.Destroy();
        Overlay.I.Add(new NoInternetNotice());
    }

    protected override void OnCreate()
    {
        this.Appear();
        this.FadeTo(0, 0.3f).After(StayTime).Then(() => Destroy());
    }
}
