using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>What a new player agrees to before the first level.</summary>
sealed class TermsPanel : Canvas
{
    const float FadeTime = 0.3f;

    public TermsPanel(Action accepted) : base("Terms")
    {
        AppearsWhole = true;
        Panel panel;
        Children =
        [
            new Veil(),
            panel = new("Welcome!")
            {
                Y = 1030, Size = new(920, 1290), Hero = new CardAnimal(Places.I.Home, 1.15f),
                Children =
                [
                    new TextColumn(PageText.Read("terms"), 700) { Pivot = new(0.5f, 0), Y = 250 },
                    new PushButton("ACCEPT", Look.Leaf) { Y = 960, OnClick = accepted },
                    new PushButton("PRIVACY", Look.Sky) { Y = 1130, Size = new(330, 121), OnClick = PolicyController.ShowPolicy },
                ],
            },
        ];
        Alpha = 0;
        panel.Zoom = 0.9f;
        this.FadeTo(1, FadeTime);
        panel.ScaleTo(1, FadeTime).With(Ease.InQuad);
    }
}
