namespace Trillium.DailyReward;

/// <summary>A day of the calendar.</summary>
/// <param name="RewardLists">They take turns from week to week.</param>
public sealed record DailyRewardDay(RewardList[] RewardLists);
