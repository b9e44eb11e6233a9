namespace Trillium.Kit;

public enum LevelOutcome
{
    Won,
    /// <summary>Given up after the dock was full.</summary>
    Lost,
    /// <summary>Left or begun anew before it was decided.</summary>
    Left,
    /// <summary>Left or begun anew before a tile was taken: nothing was risked.</summary>
    Unplayed,
}
