using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Takes no money, for there is no till on this machine. Instead the player may take a few things a day, whatever they are.</summary>
public sealed class LocalStore(Func<int> thingsPerDay) : IStore
{
    /// <summary>What stands on the buttons.</summary>
    public const string Gift = "TODAY'S GIFT";

    readonly DailyAllowance things = new("CartThings", "CartDay", thingsPerDay);
    bool isBusy;

    public StoreClosed? Closed => !TimeServerManager.I.Initialized ? new("SOON", "The gardener looks what day it is.")
        : thingsPerDay() == 0 ? new("CLOSED", "The cart does not come these days.")
        : things.Left > 0 ? null
        // It counts down to the last second of the day.
        : new("TOMORROW", $"The cart comes again in {Day.Countdown(things.UntilNextDay)}.", things.UntilNextDay + TimeSpan.FromSeconds(1));

    /// <summary>Whoever takes one thing leaves all others for another day.</summary>
    public string? Terms => thingsPerDay() switch
    {
        0 => null,
        1 => $"{Promise(1)}: this, or one from the cart",
        var count => $"{Promise(count)}: this is one of them",
    };

    /// <summary>What stands on the cart.</summary>
    public static string Promise(int thingsPerDay) => thingsPerDay == 1 ? "One gift a day" : $"{thingsPerDay} gifts a day";

    public string Price(string product) => Gift;
    public string Id(string product) => "local." + product;

    public void Buy(string product, Action<Purchase> answer)
    {
        if (isBusy || Closed is not null)
        {
            Port.Answer(answer, Purchase.Failed);
            return;
        }
        isBusy = true;
        Port.Answer(() =>
        {
            isBusy = false;
            things.Use();
            answer(Purchase.Obtained);
        });
    }
}
