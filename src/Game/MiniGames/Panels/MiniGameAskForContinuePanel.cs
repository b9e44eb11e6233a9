using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Offers to continue a lost game for a video or for coins.</summary>
public sealed class MiniGameAskForContinuePanel : MiniGamePanel
{
    public MiniGameAskForContinuePanel(MiniGame game, int price, Action watch, Action pay, Action giveUp)
        : base(game.ContinueTitle, Look.Berry) => Children =
    [
        new Label(game.ContinueText, Look.Text with { Size = 42 }) { Y = 32, Size = new(800, 60), ShrinksToFit = true },
        new ButtonPair(
            new VideoButton("FREE") { Size = new(380, 160), OnClick = watch },
            new PushButton(NumberLabel.GroupThousands(price), Look.Leaf) { Size = new(380, 160), Icon = "icons/coin-on-white", OnClick = pay })
        {
            Y = 168, IsAffordable = () => Stock.Coins.Count >= price,
        },
        new PushButton("GIVE UP", Look.Petal) { Y = 326, Size = new(290, 108), OnClick = giveUp },
    ];
}
