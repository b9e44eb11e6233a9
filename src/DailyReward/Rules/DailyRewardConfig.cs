using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.DailyReward;

/// <summary>The calendar: seven days, and what each of them gives. It comes from the settings, and the last good one is kept for the time
/// until they are there.</summary>
public sealed record DailyRewardConfig(DailyRewardDay[] DailyReward)
{
    public const int TotalDay = 7;
    const string Setting = "DailyReward";

    static readonly Stored<string> copy = new("DailyRewardRemoteConfig", "", Fate.Device);

    /// <summary>The last good one; null where there never was one, or where it was switched off.</summary>
    public static DailyRewardConfig? Kept => Read(copy.Value);

    /// <summary>Takes up what the settings say by now. An empty text switches the calendar off; none, or one that makes no sense, leaves the last
    /// good one.</summary>
    public static DailyRewardConfig? Load(string? remote)
    {
        if (remote is not null && (remote.Length == 0 || Read(remote) is not null)) copy.Value = remote;
        return Kept;
    }

    /// <param name="day">Counted on through the weeks, from 1.</param>
    public RewardList Of(int day)
    {
        var lists = DailyReward[(day - 1) % TotalDay].RewardLists;
        return lists[(day - 1) / TotalDay % lists.Length];
    }

    static DailyRewardConfig? Read(string json)
    {
        if (ConfigLoader.Parse<DailyRewardConfig>(json, Setting, DailyRewardJson.Default) is not { } config) return null;
        if (config.Fault() is not { } fault) return config;
        Log.Error($"DailyRewardConfig: {fault}");
        return null;
    }

    /// <summary>What is wrong with it; null when it can be used.</summary>
    string? Fault()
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
