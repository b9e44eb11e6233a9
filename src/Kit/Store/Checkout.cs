using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Kit;

/// <summary>The one way to buy something. What was bought is given, written down and stored in one step, whatever closes meanwhile: it is
/// paid once or not at all.</summary>
public sealed class Checkout
{
    const float Patience = 0.3f;

    bool isAsking;

    public static Checkout I => Game.Current.Get(() => new Checkout());

    /// <summary>Whether anything can be bought now; else there is no need to offer it.</summary>
    public bool IsOpen => Game.Current.Get<IStore>().Closed is null;

    /// <summary>The store takes its time.</summary>
    public event Action? Waiting;

    /// <summary>The store has answered for this product, and what was bought is the player's.</summary>
    public event Action<string, Purchase>? Answered;

    /// <param name="give">Gives the player what was bought, all of it at once.</param>
    /// <param name="next">What follows on the screen when it was obtained.</param>
    public void Buy(string product, Action give, Action? next = null)
    {
        if (isAsking) return;
        isAsking = true;
        var shield = StateManager.I.EnableShield();
        var store = Game.Current.Get<IStore>();
        var patience = Game.Current.Scope.AfterReal(Patience, () => Waiting?.Invoke());
        store.Buy(product, purchase =>
        {
            isAsking = false;
            shield.Dispose();
            patience.Kill();
            if (purchase == Purchase.Obtained)
            {
                var cost = store.Cost(product);
                give();
                PurchasedSpendHistory.Add(new(store.Id(product), cost.Amount, cost.Currency));
            }
            Answered?.Invoke(product, purchase);
            if (purchase == Purchase.Obtained) next?.Invoke();
        });
    }
}
