namespace Trillium.Events;

public enum RaceStatus
{
    /// <summary>The player has not joined. There may be no race to join.</summary>
    Open,
    Active,
    /// <summary>The race is over, but the player has not closed the result yet.</summary>
    Concluded,
}
