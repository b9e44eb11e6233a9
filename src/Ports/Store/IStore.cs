namespace Trillium.Ports;

/// <summary>Sells things for money, one at a time.</summary>
public interface IStore
{
    /// <summary>The price as the shop writes it.</summary>
    string Price(string product);
    /// <summary>The shop's own name of the product, for the record of purchases.</summary>
    string Id(string product);
    void Buy(string product, Action<Purchase> answer);
}
