namespace Trillium.Events;

/// <summary>Rewards for one place in a race.</summary>
/// <param name="Placement">The place, counted from 1.</param>
public sealed record RewardPackRemoteConfig(int Placement, RewardData[] RewardsListInEachPack);
