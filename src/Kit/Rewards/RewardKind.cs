namespace Trillium.Kit;

/// <summary>A kind of thing that chests, events, offers and gifts can give. Whoever can give something new describes it here once.</summary>
public sealed class RewardKind
{
    /// <summary>How tables and settings name it.</summary>
    public required string Code { get; init; }

    public required string Picture { get; init; }

    /// <summary>The same, drawn for where it is shown large.</summary>
    public string LargePicture { get => field ?? Picture; init; }

    /// <summary>How an amount of it is written: "+80", "15m".</summary>
    public required Func<int, string> Amount { get; init; }

    /// <summary>Gives the player this many, for a reason that is booked with it.</summary>
    public required Action<int, string> Grant { get; init; }

    /// <summary>A kind of which the player has a number.</summary>
    public static RewardKind Of(Stock stock, string code, string picture, string largePicture) =>
        new() { Code = code, Picture = picture, LargePicture = largePicture, Amount = count => $"+{count}", Grant = stock.Change };
}
