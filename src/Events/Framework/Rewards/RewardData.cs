using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A reward as written in settings and stored data: its code and amount.</summary>
public readonly record struct RewardData(string Type, int Amount)
{
    public static RewardData From(Reward reward) => new(reward.Kind.Code, reward.Quantity);

    /// <summary>Converts a list to rewards, and adds up those of the same kind. Skips unknown kinds and invalid amounts.</summary>
    public static Reward[] ToRewards(IEnumerable<RewardData>? list) => Rewards.I.Read((list ?? []).Select(data => ((string?)data.Type, data.Amount)));
}
