namespace Trillium.DailyReward;

/// <summary>How the streak stands.</summary>
/// <param name="Day">The day of the streak, from 1; after the seventh it is counted on.</param>
/// <param name="Open">What can be claimed now.</param>
/// <param name="Left">How long until the next day's reward; zero while the present one waits.</param>
public readonly record struct Today(int Day, Claim Open, TimeSpan Left)
{
    /// <summary>The time left as a clock shows it; the last hour has no hours.</summary>
    public string Countdown => Left.TotalHours < 1 ? $"{Left:mm\\:ss}" : Engine.Day.Countdown(Left);
}
