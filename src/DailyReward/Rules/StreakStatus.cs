namespace Trillium.DailyReward;

/// <summary>State of the streak today.</summary>
/// <param name="Day">Day of the streak, from 1. Does not restart after a week.</param>
/// <param name="Claimable">What can be claimed now.</param>
/// <param name="Left">Time until the next day's reward; zero if today's normal reward can be claimed.</param>
public readonly record struct StreakStatus(int Day, Claim Claimable, TimeSpan Left)
{
    /// <summary>Remaining time as text: "hh:mm:ss", or "mm:ss" in the last hour.</summary>
    public string Countdown => Engine.Day.FormatShortCountdown(Left);
}
