using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Lets the player ask the team for coins, in a bubble above the chat's gift button.</summary>
sealed class GiftRequestPopUp : SocialPopUp
{
    public GiftRequestPopUp()
    {
        Name = "Ask";
        var requestButton = new GiftRequestButton("ASK", Look.Honey, TeamGift.Coins) { Y = 540, Size = new(400, 146) };
        requestButton.Clicked += OnClickClose;
        Children =
        [
            new Dimmer(),
            new Control("beside") { Anchor = Anchor.Fill, OnClick = OnClickClose },
            new RoundButton("kit/gift", Look.Sky) { Position = new(-434, 1626 - SafeArea.BottomInset), Size = new(100, 109), OnClick = OnClickClose },
            Panel = new Box
            {
                Position = new(-436, 1572 - SafeArea.BottomInset), Pivot = new(80 / 700f, 1), Size = new(700, 670),
                Children =
                [
                    new Skin("kit/bubble"),
                    new Image("kit/bubble-tail") { Anchor = Anchor.BottomLeft, Position = new(80, 8) },
                    new Label("Ask the team for coins", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold }) { Y = 70 },
                    new Image("chat/ring")
                    {
                        Y = 232, Size = new(230, 230), Children = [new Image("chat/coins") { Anchor = Anchor.Center, Size = new(184, 184) }],
                    },
                    new Label($"It costs them nothing.\nYou can ask every {TeamGift.Coins.Rule.Cooldown.TotalHours} hours.",
                        Look.SecondaryText with { Size = 34 })
                    {
                        Y = 402,
                    },
                    requestButton,
                ],
            },
        ];
    }

    /// <summary>Removes the blur behind the popup, so that the chat stays visible around it.</summary>
    public override void OnEnter(bool isAnimated)
    {
        HidesBlur = true;
        base.OnEnter(isAnimated);
    }
}
