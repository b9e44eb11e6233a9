using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A white card of the shop. Three small ones stand in a line, or one that is as wide as two beside a small one.</summary>
public abstract class ShopCard : Box
{
    public const float Whole = 1000, Gap = 20;
    protected const float Small = 320, Wide = Whole - Gap - Small;

    protected ShopCard(string name, float width) : base(name)
    {
        Size = new(width, 340);
        Children = [new SoftShadow(), new Skin("kit/cell")];
    }

    public static bool IsCoins(Reward reward) => reward.Kind == Rewards.I.Coins;

    /// <summary>The coins of a pack: one of them, and how many there are.</summary>
    public static Row CoinsOf(Pack pack, float size, TextStyle number) => new()
    {
        Gap = size / 8,
        Children =
        [
            .. pack.Content.Where(IsCoins).SelectMany<Reward, Box>(coins =>
            [
                new Image("kit/coin") { Size = new(size, size) }, new Label(coins.Amount, number) { Hugs = true },
            ]),
        ],
    };
}
