using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Stores the coins paid to continue a game that is not saved. If the program ends before the game, they are refunded at the next
/// start.</summary>
/// <param name="key">Key under which the coins are stored.</param>
public sealed class ContinueRefund(string key)
{
    readonly Stored<int> coins = new(key, 0, StorageScope.LocalProgress);

    public int Coins => coins.Value;

    public void Add(int price) => coins.Value += price;

    /// <summary>Deletes the stored coins without a refund.</summary>
    public void Clear() => coins.Value = 0;

    /// <summary>Refunds the stored coins. Call this once when the program starts: the refund is delayed, so that observers of the player's coins can
    /// subscribe first.</summary>
    public void Refund() => Game.Current.Scope.After(0, () =>
    {
        Stock.Coins.Change(coins.Value, "game closed");
        Clear();
    });
}
