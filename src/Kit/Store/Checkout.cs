using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Buys products. A purchase is granted, recorded and stored in one step, so that none is paid twice or lost.</summary>
public sealed class Checkout
{
    const float WaitingDelay = 0.3f;

    bool isBuying;

    public static Checkout I => Game.Current.Get(() => new Checkout());

    /// <summary>Whether the store is open. Otherwise hide offers.</summary>
    public bool IsOpen => Game.Current.Get<IStore>().Closed is null;

    /// <summary>Raised when the store takes long to respond.</summary>
    public event Action? Waiting;

    /// <summary>Raised with the product and the result. A successful purchase has been granted already.</summary>
    public event Action<string, Purchase>? Finished;

    /// <param name="grant">Gives the player what was bought, all of it at once.</param>
    public void Buy(string product, Action grant, Action? onObtained = null)
    {
        if (isBuying) return;
        isBuying = true;
        var shield = StateManager.I.EnableShield();
        var store = Game.Current.Get<IStore>();
        var waiting = Game.Current.Scope.AfterReal(WaitingDelay, () => Waiting?.Invoke());
        Rewards.Claim(() => store.Buy(product, purchase =>
        {
            isBuying = false;
            shield.Dispose();
            waiting.Kill();
            // The game is about to restart and ignores all changes, also in the store. The player can try again then.
            if (Storage.I.IsClosed) return;
            if (purchase == Purchase.Obtained)
            {
                var cost = store.Cost(product);
                grant();
                PurchasedSpendHistory.Add(new(store.GetProductId(product), cost.Amount, cost.Currency));
            }
            Finished?.Invoke(product, purchase);
            if (purchase == Purchase.Obtained) onObtained?.Invoke();
        }));
    }
}
