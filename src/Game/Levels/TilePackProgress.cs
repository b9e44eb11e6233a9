namespace Trillium.Levels;

/// <summary>The player's progress in unlocking tile packs.</summary>
/// <param name="Unlocked">Number of packs that are fully unlocked, without pack 0, which is never locked.</param>
/// <param name="UnlockedKindsOfNext">Number of tile kinds of the next pack that are unlocked already.</param>
/// <param name="IsPriority">Whether levels prefer the kinds of the newest pack.</param>
public readonly record struct TilePackProgress(int Unlocked, int UnlockedKindsOfNext, bool IsPriority);
