using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Base class of the white cards in the shop.</summary>
public abstract class ShopCard : Box
{
    public const float RowWidth = 1000, Gap = 20;
    protected const float SmallWidth = 320, WideWidth = RowWidth - Gap - SmallWidth;

    protected ShopCard(string name, float width) : base(name)
    {
        Size = new(width, 340);
        Children = [new SoftShadow(), new Skin("kit/cell")];
    }

    public static bool IsCoins(Reward reward) => reward.Kind == Rewards.I.Coins;

    /// <summary>Creates a coin picture with the number of coins in a pack.</summary>
    public static Row CreateCoins(Pack pack, float size, TextStyle textStyle) => new()
    {
        Gap = size / 8,
        Children =
        [
            .. pack.Content.Where(IsCoins).SelectMany<Reward, Box>(coins =>
            [
                new Image("kit/coin") { Size = new(size, size) }, new Label(coins.Amount, textStyle) { AutoSize = true },
            ]),
        ],
    };
}
