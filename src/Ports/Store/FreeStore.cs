namespace Trillium.Ports;

/// <summary>Gives everything away: there is no till on this machine.</summary>
public sealed class FreeStore : IStore
{
    bool isBusy;

    public string Price(string product) => "FREE";
    public string Id(string product) => "local." + product;

    public void Buy(string product, Action<Purchase> answer)
    {
        var result = isBusy ? Purchase.Failed : Purchase.Obtained;
        if (!isBusy)
        {
            isBusy = true;
            Port.Answer(() => isBusy = false);
        }
        Port.Answer(answer, result);
    }
}
