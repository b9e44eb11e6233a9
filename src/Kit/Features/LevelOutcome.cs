namespace Trillium.Kit;

public enum LevelOutcome
{
    Won,
    /// <summary>Not continued after the dock was full.</summary>
    Lost,
    /// <summary>Left or restarted before it was won or lost.</summary>
    Left,
    /// <summary>Left or restarted before a tile was taken. Does not count as a loss.</summary>
    Unplayed,
}
