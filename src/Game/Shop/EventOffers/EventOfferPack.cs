using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A link of the chain of gifts.</summary>
/// <param name="Picture">Drawn to fill a card.</param>
/// <param name="IsFree">Else it takes the day's gift of the cart.</param>
public sealed record EventOfferPack(string Picture, bool IsFree, params (string? Code, int Amount)[] Content)
{
    public Reward[] Rewards => Kit.Rewards.I.Read(Content);
}
