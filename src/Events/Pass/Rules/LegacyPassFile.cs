using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>File in which earlier versions stored the pass. It is imported once.</summary>
static class LegacyPassFile
{
    const string Name = "GameEventSystem/missionpass.json", Key = "hollin_match_pass_current_check_points_data";

    /// <summary>Type number of missions that are completed by winning levels.</summary>
    const int LevelMission = 1;

    static readonly Stored<bool> isImported = new("missionpass.file", false, StorageScope.Device);

    /// <summary>Imports the file. Returns null if there is none or if it is invalid.</summary>
    public static Season<MissionPassEventConfig, MissionPassUserProgress>? Import()
    {
        if (isImported.Value || Game.Current.Find<DataFolder>() is not { } folder) return null;
        var season = new SafeFile(folder.File(Name)).Read(file =>
            (string?)JsonNode.Parse(file)?[Key] is { } text && JsonNode.Parse(text) is { } pass ? Read(pass) : null);
        if (season is not null) isImported.Value = true;
        return season;
    }

    static Season<MissionPassEventConfig, MissionPassUserProgress>? Read(JsonNode pass)
    {
        var (key, number) = ((string?)pass["eventKey"] ?? "", GetNumber(pass["currentSeason"]));
        if (ConfigLoader.Parse<MissionPassEventConfig>((string?)pass["rawData"], key, EventsJson.Default) is not { } config) return null;
        if (config.GetSeasonStartDate(number) is not { } start) return null;
        config.Key = key;
        var points = GetList(pass["checkPoints"]);
        var steps = points.SelectMany(point => GetList(point?["progresses"])).Sum(GetNumber);
        var progress = new MissionPassUserProgress
        {
            Steps = steps,
            SeenSteps = steps,
            WaitingSteps = GetList(pass["tempData"]).Where(count => GetNumber(count?["missionType"]) == LevelMission)
                .Sum(count => GetNumber(count?["quantity"])),
            OpenCount = GetNumber(pass["openCount"]),
            HasPass = IsSet(pass["isActivePass"]),
            BankSteps = GetNumber(pass["bonusBankLevel"]),
            Claimed = [.. points.Index().SelectMany(point => new[] { ("rewardDataFree", false), ("rewardDataVip", true) }
                .Where(gift => IsSet(point.Item?[gift.Item1]?["isClaimed"])).Select(gift => new PassGift(point.Index, gift.Item2)))],
        };
        return new(key, start, number, config, config.IsValid ? new PassState(config.Plan, progress).Advance(0) : progress);
    }

    static JsonArray GetList(JsonNode? node) => node as JsonArray ?? [];
    static int GetNumber(JsonNode? node) => (int?)node ?? 0;
    static bool IsSet(JsonNode? node) => (bool?)node ?? false;
}
