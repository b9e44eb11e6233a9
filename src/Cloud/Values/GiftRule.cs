namespace Trillium.Cloud;

/// <param name="Amount">Amount of one gift.</param>
/// <param name="Cooldown">Minimum time between two requests of a player.</param>
public sealed record GiftRule(int Amount, TimeSpan Cooldown);
