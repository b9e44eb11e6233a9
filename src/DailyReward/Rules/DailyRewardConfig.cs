using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.DailyReward;

/// <summary>Configuration of the calendar: the rewards of seven days.</summary>
public sealed record DailyRewardConfig(DailyRewardDay[] DailyReward)
{
    /// <summary>Number of days in the calendar.</summary>
    public const int TotalDay = 7;
    const string SettingName = "DailyReward";

    static readonly Stored<string> lastValidJson = new("DailyRewardRemoteConfig", "", StorageScope.Device);

    /// <summary>The last valid configuration; null if there is none or the calendar is disabled.</summary>
    public static DailyRewardConfig? LastValid => Read(lastValidJson.Value);

    /// <summary>Reads the values of the setting: first the one in effect, then those that it overrides. An empty text disables the calendar; an
    /// invalid one changes nothing.</summary>
    public static DailyRewardConfig? Load(params string[] values)
    {
        if (values is [var json, ..] && (json.Length == 0 || Read(json) is not null)) lastValidJson.Value = json;
        // If the setting was never valid, use the first valid value among those that the current one overrides.
        return lastValidJson.Exists ? LastValid : values.Skip(1).Select(Read).FirstOrDefault(config => config is not null);
    }

    /// <param name="day">Day of the streak, from 1. Does not restart after a week.</param>
    public RewardList GetRewards(int day)
    {
        var lists = DailyReward[(day - 1) % TotalDay].RewardLists;
        return lists[(day - 1) / TotalDay % lists.Length];
    }

    static DailyRewardConfig? Read(string json)
    {
        if (ConfigLoader.Parse<DailyRewardConfig>(json, SettingName, DailyRewardJson.Default) is not { } config) return null;
        if (config.Validate() is not { } error) return config;
        Log.Error($"DailyRewardConfig: {error}");
        return null;
    }

    /// <summary>Returns why the configuration is invalid; null if it is valid.</summary>
    string? Validate()
    {
        if (DailyReward is not { Length: TotalDay }) return $"Data not enough {TotalDay} days";
        if (DailyReward.Any(day => day?.RewardLists is not { Length: > 0 })) return "DailyRewardDay.RewardList doesn't have any data";
        RewardList?[] lists = [.. DailyReward.SelectMany(day => day.RewardLists)];
        if (lists.Any(list => list?.Rewards is not { Length: > 0 })) return "DailyRewardDay.RewardList.Rewards doesn't have any data";
        foreach (var text in lists.SelectMany(list => list!.Rewards))
            if (RewardList.ParseReward(text) is null) return $"RewardRawData {text} is not valid";
        return null;
    }
}
