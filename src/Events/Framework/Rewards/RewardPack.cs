using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Rewards that the player receives together, in one box.</summary>
/// <param name="Reason">Name or title of the event that gives the rewards.</param>
/// <param name="Rewards">Contents of the box.</param>
public sealed record RewardPack(string Reason, params RewardData[] Rewards)
{
    /// <summary>Look of the box: the name of one of the skins of <see cref="GiftBox"/>.</summary>
    public string Skin { get => field ?? "Red_Gift"; init; }

    internal bool ContentEquals(RewardPack other) => (Reason, Skin) == (other.Reason, other.Skin) && Rewards.SequenceEqual(other.Rewards);
}
