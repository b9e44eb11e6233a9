using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

public static class PolicyController
{
    /// <summary>Shows the privacy policy, with a switch for analytics.</summary>
    public static void ShowPolicy() =>
        TextPage.Open("Privacy", "privacy", Game.Current.Find<IConsent>() is { } consent ? BuildSwitch(consent) : null);

    static Row BuildSwitch(IConsent consent) => new()
    {
        Gap = 40,
        Children =
        [
            new Label("Keep notes on how I play", Look.Text with { Size = 42 }) { AutoSize = true },
            new Toggle(() => !consent.IsRefused, consent.Choose),
        ],
    };
}
