namespace Trillium.Cloud;

/// <param name="Amount">What one gift brings.</param>
/// <param name="Pause">How long a player waits between two asks.</param>
public sealed record GiftRule(int Amount, TimeSpan Pause);
