namespace Trillium.Events;

/// <summary>A reward box that the player has earned and not claimed yet.</summary>
/// <param name="MarkClaimed">Stores that the box has been claimed.</param>
sealed record PendingBox(RewardPack Pack, Action MarkClaimed);
