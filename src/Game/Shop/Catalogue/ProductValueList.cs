using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>What the settings put into the packs, instead of what is usually in them.</summary>
public sealed record ProductValueList(ProductValueList.ProductValue?[]? ProductValues)
{
    public sealed record ProductValue(string? ProductId, RewardTable? RewardList);

    public sealed record RewardTable(RewardData?[]? Rewards);

    public sealed record RewardData(string? RewardName, int Quantity);

    /// <summary>Empty where they say nothing of this pack, or nothing that could be given.</summary>
    public static Reward[] Find(string pack)
    {
        var set = ConfigLoader.Read<ProductValueList>("InAppPurchaseValues", ShopJson.Default)?.ProductValues?.FirstOrDefault(value => value?.ProductId == pack);
        return Rewards.I.Read((set?.RewardList?.Rewards ?? []).OfType<RewardData>().Select(reward => (reward.RewardName, reward.Quantity)));
    }
}
