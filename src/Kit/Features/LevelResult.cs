namespace Trillium.Kit;

/// <param name="Level">The player's level before a win raises it, from 1.</param>
/// <param name="Stars">Stars collected in this level, even if it was not won.</param>
public readonly record struct LevelResult(int Level, LevelOutcome Outcome, int Stars)
{
    /// <summary>Whether the level belonged to a game mode other than the main one, such as a feast, and so does not raise the player's
    /// <see cref="Level"/>.</summary>
    public bool IsSideLevel { get; init; }

    public bool IsWon => Outcome == LevelOutcome.Won;
}
