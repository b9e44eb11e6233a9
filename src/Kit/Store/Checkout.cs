using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>Buys products. A purchase is granted and recorded in one step, so that nothing is lost or granted twice.</summary>
public sealed class Checkout
{
    const float WaitingDelay = 0.3f;

    public static Checkout I => Game.Current.Get(() => new Checkout());

    /// <summary>Whether a purchase has started and the store has not answered yet.</summary>
    public bool IsBuying { get; private set; }

    /// <summary>Whether the store is open. Hide offers while it is closed.</summary>
    public bool IsOpen => Game.Current.Get<IStore>().Closure is null;

    /// <summary>Raised when a purchase takes long, to show that the game is waiting.</summary>
    public event Action? Waiting;

    /// <summary>Raised with the product and the result. A successful purchase has been granted already.</summary>
    public event Action<string, PurchaseResult>? Finished;

    /// <param name="grant">Must grant the whole purchase before it returns.</param>
    public void Buy(string productName, Action grant, Action? onObtained = null)
    {
        if (IsBuying) return;
        IsBuying = true;
        var inputShield = StateManager.I.EnableShield();
        var store = Game.Current.Get<IStore>();
        var waitingCall = Game.Current.Scope.AfterReal(WaitingDelay, () => Waiting?.Invoke());
        store.Buy(productName, result =>
        {
            IsBuying = false;
            inputShield.Dispose();
            waitingCall.Kill();
            // The game is about to restart or end, so the purchase can no longer be saved.
            if (Storage.I.IsClosed) return;
            if (result == PurchaseResult.Obtained)
            {
                var price = store.GetNumericPrice(productName);
                grant();
                PurchasedSpendHistory.Add(new(store.GetProductId(productName), price.Amount, price.Currency));
            }
            Finished?.Invoke(productName, result);
            if (result == PurchaseResult.Obtained) onObtained?.Invoke();
        });
    }
}
