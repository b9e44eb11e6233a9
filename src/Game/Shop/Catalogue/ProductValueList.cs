using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>Contents of packs and free rewards in the settings, which replace the default contents.</summary>
public sealed record ProductValueList(ProductValueList.ProductValue?[]? ProductValues)
{
    /// <summary>Content of one pack. The id is the name of the pack, not of the product in the store.</summary>
    public sealed record ProductValue(string? ProductId, RewardTable? RewardList);

    public sealed record RewardTable(RewardData?[]? Rewards);

    public sealed record RewardData(string? RewardName, int Quantity);

    /// <summary>Returns the content of a pack; empty if no settings define it.</summary>
    public static Reward[] Find(string packName) =>
        ConfigLoader.ReadAll<ProductValueList>(FirebaseRemoteConfigMgr.InAppPurchaseValues, ShopJson.Default)
            .SelectMany(list => list.ProductValues ?? []).Where(value => value?.ProductId == packName)
            .Select(value => Rewards.I.Read((value!.RewardList?.Rewards ?? []).OfType<RewardData>()
                .Select(reward => (reward.RewardName, reward.Quantity))))
            .FirstOrDefault(content => content.Length > 0) ?? [];
}
