namespace Trillium.Board;

/// <summary>The price of three boosters in coins, and how their purchase is reported.</summary>
/// <param name="Event">Analytics event of the purchase.</param>
/// <param name="Reason">What the coins are spent on, as reported to analytics.</param>
/// <param name="Placement">Ad placement of the video that earns one booster; null if there is none.</param>
public sealed record BoosterOffer(int Price, string Event, string Reason, string? Placement = null)
{
    /// <summary>Number of boosters bought at once.</summary>
    public const int Amount = 3;
}
