namespace Trillium.Events;

public enum RaceStatus
{
    /// <summary>The player has not joined.</summary>
    Open,
    Active,
    /// <summary>It is over, and the player has not been told yet how it ended.</summary>
    Concluded,
}
