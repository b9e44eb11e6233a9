namespace Trillium.Ports;

/// <summary>Sells products, one at a time.</summary>
public interface IStore
{
    /// <summary>Why the store is closed; null while it is open.</summary>
    StoreClosure? Closure { get; }
    /// <summary>What the player should know before a purchase; null for nothing.</summary>
    string? Terms => null;
    /// <summary>Returns the price as text.</summary>
    string Price(string productName);
    /// <summary>Returns the price as a number with its currency code; 0 and "XXX" if nothing has to be paid.</summary>
    (float Amount, string Currency) GetNumericPrice(string productName) => (0, "XXX");
    /// <summary>Returns the store's id of the product, for the purchase history.</summary>
    string GetProductId(string productName);
    /// <summary>Calls back once, in a later frame. A successful purchase must be granted during the callback. If the game is closed before,
    /// nothing is granted later: the store must then not charge for the product.</summary>
    void Buy(string productName, Action<PurchaseResult> callback);
}
