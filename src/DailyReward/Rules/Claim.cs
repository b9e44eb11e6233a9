namespace Trillium.DailyReward;

/// <summary>Which reward the player can claim now.</summary>
public enum Claim
{
    None,
    /// <summary>The reward of the day.</summary>
    Normal,
    /// <summary>The same reward again, for watching a video.</summary>
    Extra,
}
