namespace Trillium.DailyReward;

/// <summary>What can be claimed on a day.</summary>
public enum Claim
{
    None,
    /// <summary>The day's reward.</summary>
    Normal,
    /// <summary>The same once more, for a video.</summary>
    Extra,
}
