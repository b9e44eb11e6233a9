using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>A store without payments: the player can take a limited number of products a day for free.</summary>
public sealed class LocalStore(Func<int> dailyLimit) : IStore
{
    public const string BuyText = "TODAY'S GIFT";

    readonly DailyAllowance allowance = new("CartThings", "CartDay", dailyLimit);
    bool isBusy;

    public StoreClosure? Closure => !TimeServerManager.I.Initialized ? new("SOON", "The gardener is checking the calendar")
        : dailyLimit() == 0 ? new("CLOSED", "There are no gifts at the moment")
        : allowance.Left > 0 ? null
        // Add a second: the countdown ends one second before the day does.
        : new("TOMORROW", $"Your next gift comes in {Day.FormatCountdown(allowance.UntilNextDay)}",
            allowance.UntilNextDay + TimeSpan.FromSeconds(1));

    /// <summary>Explains the daily limit before a purchase.</summary>
    public string? Terms => dailyLimit() switch
    {
        0 => null,
        1 => $"{DescribeLimit(1)}: this or one from the shop",
        var count => $"{DescribeLimit(count)}: this counts as one",
    };

    public static string DescribeLimit(int dailyLimit) => dailyLimit == 1 ? "One gift a day" : $"{dailyLimit} gifts a day";

    /// <summary>Everything is free: buy buttons show this text in place of a price.</summary>
    public string Price(string productName) => BuyText;
    public string GetProductId(string productName) => "local." + productName;

    public void Buy(string productName, Action<PurchaseResult> callback)
    {
        if (isBusy || Closure is not null)
        {
            Callback.Post(callback, PurchaseResult.Failed);
            return;
        }
        isBusy = true;
        Callback.Post(() =>
        {
            isBusy = false;
            allowance.Use();
            callback(PurchaseResult.Obtained);
        });
    }
}
