namespace Trillium.Events;

/// <summary>A box that waits for the player.</summary>
/// <param name="Take">Marks it as taken, where it was earned.</param>
sealed record OwedBox(RewardPack Pack, Action Take);
