namespace Trillium.Levels;

/// <summary>The player's progress in unlocking tile packs. The default value describes a new player.</summary>
/// <param name="Unlocked">Number of packs that are fully unlocked.</param>
/// <param name="UnlockedOfNext">Number of tile kinds of the next pack that are unlocked already.</param>
/// <param name="IsPriority">Whether levels prefer the kinds of the newest pack, for some time after a pack was completed.</param>
public readonly record struct TilePackProgress(int Unlocked, int UnlockedOfNext, bool IsPriority);
