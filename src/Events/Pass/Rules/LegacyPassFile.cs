using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>The file of its own in which earlier versions kept the pass. It is taken over once.</summary>
static class EarlierPassFile
{
    const string Name = "GameEventSystem/missionpass.json", Key = "hollin_match_pass_current_check_points_data";

    /// <summary>The kind of mission that won levels fulfil.</summary>
    const int Levels = 1;

    static readonly Stored<bool> isTakenOver = new("missionpass.file", false, Fate.Device);

    /// <summary>Null where there is none, or none that makes sense.</summary>
    public static Season<MissionPassEventConfig, MissionPassUserProgress>? TakeOver()
    {
        if (isTakenOver.Value || Game.Current.Find<DataFolder>() is not { } folder) return null;
        var season = new SafeFile(folder.File(Name)).Read(file =>
            (string?)JsonNode.Parse(file)?[Key] is { } text && JsonNode.Parse(text) is { } pass ? Read(pass) : null);
        if (season is not null) isTakenOver.Value = true;
        return season;
    }

    static Season<MissionPassEventConfig, MissionPassUserProgress>? Read(JsonNode pass)
    {
        var (key, number) = ((string?)pass["eventKey"] ?? "", Number(pass["currentSeason"]));
        if (ConfigLoader.Parse<MissionPassEventConfig>((string?)pass["rawData"], key, EventsJson.Default) is not { } config) return null;
        if (config.GetSeasonStartDate(number) is not { } start) return null;
        config.Key = key;
        var points = List(pass["checkPoints"]);
        var steps = points.SelectMany(point => List(point?["progresses"])).Sum(Number);
        var progress = new MissionPassUserProgress
        {
            Steps = steps,
            SeenSteps = steps,
            WaitingSteps = List(pass["tempData"]).Where(count => Number(count?["missionType"]) == Levels).Sum(count => Number(count?["quantity"])),
            OpenCount = Number(pass["openCount"]),
            HasPass = IsSet(pass["isActivePass"]),
            BankSteps = Number(pass["bonusBankLevel"]),
            Claimed = [.. points.Index().SelectMany(point => new[] { ("rewardDataFree", false), ("rewardDataVip", true) }
                .Where(gift => IsSet(point.Item?[gift.Item1]?["isClaimed"])).Select(gift => new PassGift(point.Index, gift.Item2)))],
        };
        return new(key, start, number, config, config.IsValid ? new PassStanding(config.Plan, progress).Walk(0) : progress);
    }

    static JsonArray List(JsonNode? node) => node as JsonArray ?? [];
    static int Number(JsonNode? node) => (int?)node ?? 0;
    static bool IsSet(JsonNode? node) => (bool?)node ?? false;
}
