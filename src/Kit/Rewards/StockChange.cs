namespace Trillium.Kit;

/// <summary>A change of something that the player owns: which item, the amount (negative if spent; minutes for a timed reward), and the
/// reason.</summary>
public readonly record struct StockChange(string Item, int Amount, string Reason);
