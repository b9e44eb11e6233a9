using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Reports changes of the player's coins, boosters and timed rewards, in the same frame in which they are stored.</summary>
public sealed class Transactions
{
    public static Transactions I => Game.Current.Get(() => new Transactions());

    public event Action<Transaction>? Recorded;

    public void Record(Transaction transaction) => Recorded?.Invoke(transaction);
}
