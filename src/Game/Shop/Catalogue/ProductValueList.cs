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
        ReadProducts().Where(product => product.ProductId == packName).Select(GetContent).FirstOrDefault(content => content.Length > 0) ?? [];

    /// <summary>Logs packs and rewards in the settings that do not exist.</summary>
    public static void WarnUnknownNames()
    {
        string[] names = [FreeCoins.PackName, FreeCoins.VideoPackName, .. Pack.All.Select(pack => pack.Name)];
        foreach (var product in ReadProducts())
        {
            if (product.ProductId is { } name && !names.Contains(name))
                ConfigLoader.WarnUnknownName($"{FirebaseRemoteConfigMgr.InAppPurchaseValues}.ProductValues", name, names);
            _ = GetContent(product);
        }
    }

    static IEnumerable<ProductValue> ReadProducts() =>
        ConfigLoader.ReadAll<ProductValueList>(FirebaseRemoteConfigMgr.InAppPurchaseValues, ShopJson.Default)
            .SelectMany(list => list.ProductValues ?? []).OfType<ProductValue>();

    /// <summary>Returns the rewards of a product. Logs and ignores invalid ones.</summary>
    static Reward[] GetContent(ProductValue product) =>
        Rewards.I.Read((product.RewardList?.Rewards ?? []).OfType<RewardData>().Select(reward => (reward.RewardName, reward.Quantity)));
}
