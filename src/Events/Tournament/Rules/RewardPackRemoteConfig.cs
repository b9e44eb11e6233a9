namespace Trillium.Events;

/// <summary>What a place is paid.</summary>
/// <param name="Placement">Counted from 1.</param>
public sealed record RewardPackRemoteConfig(int Placement, RewardData[] RewardsListInEachPack);
