namespace Trillium.Kit;

public enum LevelOutcome
{
    Won,
    /// <summary>Lost, and not continued by the player.</summary>
    Lost,
    /// <summary>Left or restarted before it was won or lost.</summary>
    Left,
    /// <summary>Left or restarted before the player's first move. Does not count as a loss.</summary>
    Unplayed,
}
