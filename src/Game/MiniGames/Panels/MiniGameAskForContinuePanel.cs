using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Panel that offers to continue a lost mini game for a video or for coins.</summary>
public sealed class MiniGameAskForContinuePanel : MiniGamePanel
{
    public MiniGameAskForContinuePanel(MiniGame game, int price, Action onWatch, Action onPay, Action onGiveUp)
        : base(game.ContinueTitle, Look.Berry) => Children =
    [
        new Label(game.ContinueText, Look.Text with { Size = 42 }) { Y = 32, Size = new(800, 60), ShrinksToFit = true },
        new ButtonPair(
            new VideoButton("FREE") { Size = new(380, 160), OnClick = onWatch },
            new PushButton(NumberLabel.GroupThousands(price), Look.Leaf) { Size = new(380, 160), Icon = "icons/coin-on-white", OnClick = onPay })
        {
            Y = 168, IsAffordable = () => Stock.Coins.Count >= price,
        },
        new PushButton("GIVE UP", Look.Petal) { Y = 326, Size = new(290, 108), OnClick = onGiveUp },
    ];
}
