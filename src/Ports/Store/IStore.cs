namespace Trillium.Ports;

/// <summary>Sells things for money, one at a time.</summary>
public interface IStore
{
    /// <summary>Why it sells nothing at the moment; null while it does.</summary>
    StoreClosed? Closed { get; }
    /// <summary>What else one should know before buying anything; null where there is nothing.</summary>
    string? Terms => null;
    /// <summary>The price as the shop writes it.</summary>
    string Price(string product);
    /// <summary>What it costs, and the code of the currency; XXX is none.</summary>
    (float Amount, string Currency) Cost(string product) => (0, "XXX");
    /// <summary>The shop's own name of the product, for the record of purchases.</summary>
    string Id(string product);
    /// <summary>Answers once, in a later frame. What was bought is to be given before the answer returns.</summary>
    void Buy(string product, Action<Purchase> answer);
}
