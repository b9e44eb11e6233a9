using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A reward as settings and stored records have it: its code and how much of it.</summary>
public readonly record struct RewardData(string Type, int Amount)
{
    public static RewardData Of(Reward reward) => new(reward.Kind.Code, reward.Quantity);

    /// <summary>What of a table can be given; see <see cref="Rewards.Read"/>.</summary>
    public static Reward[] Read(IEnumerable<RewardData>? table) => Rewards.I.Read((table ?? []).Select(data => ((string?)data.Type, data.Amount)));
}
