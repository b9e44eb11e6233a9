namespace Trillium.Kit;

/// <summary>How a level ended.</summary>
/// <param name="Level">As the player sees it, from 1.</param>
/// <param name="Stars">Those that the combos of this level brought.</param>
public readonly record struct LevelResult(int Level, LevelOutcome Outcome, int Stars)
{
    /// <summary>It belonged to an event, say: the player is as far on the road as before, which <see cref="Level"/> tells.</summary>
    public bool IsBesideRoad { get; init; }

    public bool IsWon => Outcome == LevelOutcome.Won;
}
