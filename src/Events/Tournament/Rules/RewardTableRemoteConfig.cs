namespace Trillium.Events;

/// <summary>Rewards for each place. Places without a pack get nothing.</summary>
public sealed record RewardTableRemoteConfig(RewardPackRemoteConfig[] RewardPacks);
