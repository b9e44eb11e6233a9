using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Reports everything that the player gains and spends, in the same frame in which it is stored.</summary>
public sealed class Transactions
{
    public static Transactions I => Game.Current.Get(() => new Transactions());

    public event Action<Transaction>? Recorded;

    public void Record(Transaction transaction) => Recorded?.Invoke(transaction);
}
