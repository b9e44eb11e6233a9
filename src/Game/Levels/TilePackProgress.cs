namespace Trillium.Levels;

/// <summary>How far the player has come in the tile packs; the default is a new player.</summary>
/// <param name="Unlocked">Packs that are fully unlocked.</param>
/// <param name="UnlockedOfNext">Kinds of the next pack that are unlocked already.</param>
/// <param name="IsPriority">The newest pack is still fresh, so its kinds are dealt first.</param>
public readonly record struct TilePacks(int Unlocked, int UnlockedOfNext, bool IsPriority);
