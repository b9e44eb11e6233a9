using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Rewards that are handed over together, in one box.</summary>
/// <param name="Reason">Reason recorded with the transaction: the event's name.</param>
/// <param name="Rewards">Contents of the box.</param>
public sealed record RewardPack(string Reason, params RewardData[] Rewards)
{
    /// <summary>The look of its box: a skin of the <see cref="GiftBox"/>.</summary>
    public string Skin { get => field ?? "Red_Gift"; init; }

    internal bool ContentEquals(RewardPack other) => (Reason, Skin) == (other.Reason, other.Skin) && Rewards.SequenceEqual(other.Rewards);
}
