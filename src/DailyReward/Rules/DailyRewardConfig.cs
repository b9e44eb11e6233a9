using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.DailyReward;

/// <summary>Configuration of the calendar: the rewards of seven days.</summary>
public sealed record DailyRewardConfig(DailyRewardDay[] DailyReward)
{
    /// <summary>Number of days in the calendar.</summary>
    public const int TotalDay = 7;

    static readonly Stored<string> lastValidJson = new("DailyRewardRemoteConfig", "", StorageScope.Device);

    /// <summary>The configuration in the settings, or the last valid one while it is invalid. Null if there is none or the calendar is
    /// disabled.</summary>
    public static DailyRewardConfig? Current => ConfigLoader.ReadLastValid<DailyRewardConfig>(
        FirebaseRemoteConfigMgr.DailyReward, lastValidJson, DailyRewardJson.Default, config => config.Validate());

    /// <param name="day">Day of the streak, from 1. Does not restart after a week.</param>
    public RewardList GetRewards(int day)
    {
        var lists = DailyReward[(day - 1) % TotalDay].RewardLists;
        return lists[(day - 1) / TotalDay % lists.Length];
    }

    /// <summary>Returns why the configuration is invalid; null if it is valid.</summary>
    string? Validate() => DailyReward is not { Length: TotalDay } ? $"it needs a list of {TotalDay} days, not {DailyReward?.Length ?? 0}"
        : DailyReward.Select((day, i) => ValidateDay(day) is { } error ? $"day {i + 1} {error}" : null).FirstOrDefault(error => error is not null);

    static string? ValidateDay(DailyRewardDay? day) =>
        day?.RewardLists is not { Length: > 0 } lists ? "has no RewardLists"
        : !Array.TrueForAll(lists, list => list?.Rewards is { Length: > 0 }) ? "has a list without Rewards such as [\"C,50\"]"
        : lists.SelectMany(list => list.Rewards).Where(text => RewardList.ParseReward(text) is null)
            .Select(text => $"has the reward \"{text}\", which must be written like \"C,50\" with one of {Rewards.I.KnownCodes}").FirstOrDefault();
}
