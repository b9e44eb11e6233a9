using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>The terms that a new player accepts before the first level.</summary>
sealed class TermsPanel : Canvas
{
    const float FadeTime = 0.3f;

    public TermsPanel(Action onAccepted) : base("Terms")
    {
        AppearsWhole = true;
        Panel panel;
        var player = Game.Find<StartOptions>()?.Player;
        Children =
        [
            panel = new(string.IsNullOrEmpty(player) ? "Welcome!" : $"Welcome, {player}!")
            {
                Y = 1262, Size = new(920, 1190),
                Children =
                [
                    new TextColumn(PageText.Read("terms"), 700) { Pivot = new(0.5f, 0), Y = 232 },
                    new PushButton("ACCEPT", Look.Leaf) { Y = 888, OnClick = onAccepted },
                    new PushButton("PRIVACY", Look.Sky) { Y = 1050, Size = new(330, 121), OnClick = PolicyController.ShowPolicy },
                ],
            },
        ];
        Alpha = 0;
        panel.Zoom = 0.9f;
        this.FadeTo(1, FadeTime);
        panel.ScaleTo(1, FadeTime).With(Ease.InQuad);
    }
}
