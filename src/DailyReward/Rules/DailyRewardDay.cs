namespace Trillium.DailyReward;

/// <summary>One of the seven days in the calendar.</summary>
/// <param name="RewardLists">Rewards of the day, one list for each week in turn.</param>
public sealed record DailyRewardDay(RewardList[] RewardLists);
