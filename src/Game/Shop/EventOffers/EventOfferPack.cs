using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A gift in a season's chain of gifts.</summary>
/// <param name="Picture">Name of the picture on the gift's card.</param>
/// <param name="IsFree">Whether the gift is free; otherwise, it comes from the store.</param>
public sealed record EventOfferPack(string Picture, bool IsFree, params (string? Code, int Amount)[] Content)
{
    public Reward[] Rewards => Kit.Rewards.I.Read(Content);
}
