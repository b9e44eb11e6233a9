using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>All that the player has ever bought.</summary>
public sealed record PurchasedSpendHistory(Price[]? Prices)
{
    static readonly Stored<PurchasedSpendHistory> stored = new("purchasedSpendHistory", new([]), Fate.Device, KitJson.Default);

    static Price[] All => stored.Value.Prices ?? [];

    public static bool IsEmpty => All.Length == 0;

    public static bool DidBuy(string productId) => All.Any(price => price.ProductId == productId);

    public static void AddData(Price price) => stored.Value = new([.. All, price]);
}
