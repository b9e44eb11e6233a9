using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Short message that an event needs an internet connection. It disappears by itself.</summary>
public sealed class NoInternetNotice : Card
{
    const float VisibleTime = 2;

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
        foreach (var previous in Overlay.I.FindAll<NoInternetNotice>()) previous.Destroy();
        Overlay.I.Add(new NoInternetNotice());
    }

    protected override void OnCreate()
    {
        this.Appear();
        this.FadeTo(0, 0.3f).After(VisibleTime).Then(() => Destroy());
    }
}
