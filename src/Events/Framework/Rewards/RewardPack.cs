using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Rewards that are handed over together, in one box.</summary>
/// <param name="Reason">What they are for, as it is booked: the event's name.</param>
/// <param name="Rewards">What lies in it.</param>
public sealed record RewardPack(string Reason, params RewardData[] Rewards)
{
    /// <summary>The look of its box: a skin of the <see cref="GiftBox"/>.</summary>
    public string Skin { get => field ?? "Red_Gift"; init; }

    internal bool IsLike(RewardPack other) => (Reason, Skin) == (other.Reason, other.Skin) && Rewards.SequenceEqual(other.Rewards);
}
