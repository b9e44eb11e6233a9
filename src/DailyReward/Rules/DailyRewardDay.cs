namespace Trillium.DailyReward;

/// <summary>A day of the streak.</summary>
/// <param name="RewardLists">Rewards of the day, one list for each week in turn.</param>
public sealed record DailyRewardDay(RewardList[] RewardLists);
