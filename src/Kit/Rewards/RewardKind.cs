namespace Trillium.Kit;

/// <summary>A kind of reward that chests, events and offers can contain.</summary>
public sealed class RewardKind
{
    /// <summary>Short name in settings and saved data, such as "C" for coins.</summary>
    public required string Code { get; init; }

    public required string Picture { get => GetSeasonalPicture?.Invoke() ?? field; init; }

    /// <summary>Returns the picture for the current season, or null for the usual one.</summary>
    public Func<string?>? GetSeasonalPicture { private get; init; }

    /// <summary>Name of the picture for large sizes.</summary>
    public string LargePicture { get => field ?? Picture; init; }

    /// <summary>Formats a quantity as text, such as "+80" or "15m".</summary>
    public required Func<int, string> FormatAmount { get; init; }

    /// <summary>Gives the player this quantity, and records the reason.</summary>
    public required Action<int, string> Grant { get; init; }

    /// <summary>What the player has more of after this reward; null for other rewards, such as minutes without ads.</summary>
    public Stock? Stock { get; private init; }

    /// <summary>Creates a kind of reward for a <see cref="Kit.Stock"/>.</summary>
    public static RewardKind FromStock(Stock stock, string code, string picture, string largePicture) => new()
    {
        Stock = stock, Code = code, Picture = picture, LargePicture = largePicture,
        FormatAmount = count => $"+{NumberLabel.GroupThousands(count)}", Grant = stock.Change,
    };
}
