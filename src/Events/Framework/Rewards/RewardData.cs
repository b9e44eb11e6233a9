using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A reward as written in settings and stored data: its code and amount.</summary>
public readonly record struct RewardData(string Type, int Amount)
{
    public static RewardData From(Reward reward) => new(reward.Kind.Code, reward.Quantity);

    /// <summary>Converts a list to rewards. Skips those that this version of the game does not know.</summary>
    public static Reward[] ToRewards(IEnumerable<RewardData>? list) => Rewards.I.Read((list ?? []).Select(data => ((string?)data.Type, data.Amount)));
}
