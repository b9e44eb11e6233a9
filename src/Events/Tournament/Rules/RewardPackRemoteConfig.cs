namespace Trillium.Events;

/// <summary>Rewards for a place.</summary>
/// <param name="Placement">Counted from 1.</param>
public sealed record RewardPackRemoteConfig(int Placement, RewardData[] RewardsListInEachPack);
