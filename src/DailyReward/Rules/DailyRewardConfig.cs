using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.DailyReward;

/// <summary>Configuration of the calendar: the rewards of seven days. The last valid one is stored and used until the remote settings are
/// fetched.</summary>
public sealed record DailyRewardConfig(DailyRewardDay[] DailyReward)
{
    public const int TotalDay = 7;
    const string Setting = "DailyReward";

    static readonly Stored<string> lastValid = new("DailyRewardRemoteConfig", "", StorageScope.Device);

    /// <summary>The last valid configuration; null if there is none or the calendar is disabled.</summary>
    public static DailyRewardConfig? LastValid => Read(lastValid.Value);

    /// <summary>Updates the configuration from the remote settings. An empty text disables the calendar; a missing or invalid one keeps the last
    /// valid configuration.</summary>
    public static DailyRewardConfig? Load(string? remote)
    {
        if (remote is not null && (remote.Length == 0 || Read(remote) is not null)) lastValid.Value = remote;
        return LastValid;
    }

    /// <param name="day">Day of the streak, from 1. Does not restart after a week.</param>
    public RewardList GetRewards(int day)
    {
        var lists = DailyReward[(day - 1) % TotalDay].RewardLists;
        return lists[(day - 1) / TotalDay % lists.Length];
    }

    static DailyRewardConfig? Read(string json)
    {
        if (ConfigLoader.Parse<DailyRewardConfig>(json, Setting, DailyRewardJson.Default) is not { } config) return null;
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
            if (RewardList.Read(text) is null) return $"RewardRawData {text} is not valid";
        return null;
    }
}
