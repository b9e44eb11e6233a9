namespace Trillium.Events;

/// <summary>Rewards for the places in a race. A place that is not listed gets nothing.</summary>
public sealed record RewardTableRemoteConfig(RewardPackRemoteConfig[] RewardPacks);
