namespace Trillium.Events;

/// <summary>A reward box that the player has earned and not claimed yet.</summary>
/// <param name="MarkClaimed">Marks it as claimed in the stored data of its event.</param>
sealed record PendingBox(RewardPack Pack, Action MarkClaimed);
