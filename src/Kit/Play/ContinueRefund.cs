using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Refunds coins paid to continue a game that is not saved, if the player closes the window before the game has ended.</summary>
/// <param name="key">Key under which the coins are stored.</param>
public sealed class ContinueRefund(string key)
{
    readonly Stored<int> coins = new(key, 0, StorageScope.Progress);

    public int Coins => coins.Value;

    public void Add(int price) => coins.Value += price;

    /// <summary>Called when the game has ended or a new one starts.</summary>
    public void Clear() => coins.Value = 0;

    /// <summary>Call this once when the program starts. The refund waits until everything that observes the coins has subscribed.</summary>
    public void Refund() => Game.Current.Scope.After(0, () =>
    {
        Stock.Coins.Change(coins.Value, "game closed");
        Clear();
    });
}
