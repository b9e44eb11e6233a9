namespace Trillium.Events;

/// <summary>What the places are paid; one without a pack of its own gets nothing.</summary>
public sealed record RewardTableRemoteConfig(RewardPackRemoteConfig[] RewardPacks);
