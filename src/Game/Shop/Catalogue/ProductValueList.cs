using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>What the settings put into the packs, instead of what is usually in them.</summary>
public sealed record ProductValueList(ProductValueList.ProductValue?[]? ProductValues)
{
    public sealed record ProductValue(string? ProductId, RewardTable? RewardList);

    public sealed record RewardTable(RewardData?[]? Rewards);

    public sealed record RewardData(string? RewardName, int Quantity);

    /// <summary>Who changes one pack changes no other: for each the last settings count that put something into it. Empty where none do.</summary>
    public static Reward[] Find(string pack) =>
        ConfigLoader.ReadAll<ProductValueList>(FirebaseRemoteConfigMgr.InAppPurchaseValues, ShopJson.Default)
            .SelectMany(list => list.ProductValues ?? []).Where(value => value?.ProductId == pack)
            .Select(value => Rewards.I.Read((value!.RewardList?.Rewards ?? []).OfType<RewardData>()
                .Select(reward => (reward.RewardName, reward.Quantity))))
            .FirstOrDefault(content => content.Length > 0) ?? [];
}
