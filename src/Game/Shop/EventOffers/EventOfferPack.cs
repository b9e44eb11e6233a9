using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A gift in the chain.</summary>
/// <param name="Picture">Picture that fills the card.</param>
/// <param name="IsFree">Whether it is free. Otherwise it counts towards the store's daily limit of purchases.</param>
public sealed record EventOfferPack(string Picture, bool IsFree, params (string? Code, int Amount)[] Content)
{
    public Reward[] Rewards => Kit.Rewards.I.Read(Content);
}
