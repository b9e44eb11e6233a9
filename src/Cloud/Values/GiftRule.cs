namespace Trillium.Cloud;

/// <param name="Amount">Amount of one gift.</param>
/// <param name="Cooldown">Minimum time between a player's requests for this gift.</param>
public sealed record GiftRule(int Amount, TimeSpan Cooldown);
