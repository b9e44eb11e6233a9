using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A reward as written in settings and stored data: its code and amount.</summary>
public readonly record struct RewardData(string Type, int Amount)
{
    /// <summary>Returns why the reward is invalid; null if it is valid.</summary>
    /// <param name="amountName">Name of the amount in the settings.</param>
    internal string? Validate(string amountName = "amount")
    {
        var code = Type;
        return !Rewards.I.Kinds.Any(kind => kind.Code == code) ? $"type must be one of {Rewards.I.KnownCodes}, not \"{code}\""
            : Amount <= 0 ? $"{amountName} must be above 0"
            : null;
    }

    public static RewardData From(Reward reward) => new(reward.Kind.Code, reward.Quantity);

    /// <summary>Converts a list to rewards, and adds up those of the same kind. Skips unknown kinds and invalid amounts.</summary>
    public static Reward[] ToRewards(IEnumerable<RewardData>? list) => Rewards.I.Read((list ?? []).Select(data => ((string?)data.Type, data.Amount)));
}
