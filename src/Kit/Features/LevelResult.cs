namespace Trillium.Kit;

/// <param name="Level">The player's level, from 1.</param>
/// <param name="Stars">Stars earned by combos in this level.</param>
public readonly record struct LevelResult(int Level, LevelOutcome Outcome, int Stars)
{
    /// <summary>Whether it was a level of an event or minigame. Then the player's <see cref="Level"/> has not advanced.</summary>
    public bool IsSideLevel { get; init; }

    public bool IsWon => Outcome == LevelOutcome.Won;
}
