namespace Trillium.DailyReward;

/// <summary>Kind of reward that can be claimed.</summary>
public enum Claim
{
    None,
    /// <summary>The day's reward.</summary>
    Normal,
    /// <summary>The same reward again, for watching a video.</summary>
    Extra,
}
