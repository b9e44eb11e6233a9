namespace Trillium.DailyReward;

/// <summary>What the player claims, or can claim now.</summary>
public enum Claim
{
    None,
    /// <summary>The reward of the day.</summary>
    Normal,
    /// <summary>The same reward again, for watching a video.</summary>
    Extra,
}
