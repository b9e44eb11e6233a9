using System.Text.Json.Serialization;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>All products that the player has bought, once each.</summary>
public sealed record PurchasedSpendHistory([property: JsonPropertyName("Prices")] PurchasedProduct[]? Products)
{
    static readonly Stored<PurchasedSpendHistory> stored = new("purchasedSpendHistory", new([]), StorageScope.Account, KitJson.Default);

    static PurchasedProduct[] All => stored.Value.Products ?? [];

    public static bool IsEmpty => All.Length == 0;

    public static bool DidBuy(string productId) => All.Any(product => product.ProductId == productId);

    public static void Add(PurchasedProduct product) => stored.Value = new([.. All.Append(product).DistinctBy(each => each.ProductId)]);
}
