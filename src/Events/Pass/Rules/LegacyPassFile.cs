using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Imports the mission pass from the file of earlier versions of the game. This happens only once on each device.</summary>
static class LegacyPassFile
{
    const string FileName = "GameEventSystem/missionpass.json", PropertyName = "hollin_match_pass_current_check_points_data";

    /// <summary>Type number of missions that are completed by winning levels.</summary>
    const int LevelMissionType = 1;

    static readonly Stored<bool> isImported = new("missionpass.file", false, StorageScope.Device);

    /// <summary>Returns the season in the file; null if there is no valid file or it was imported before.</summary>
    public static Season<MissionPassEventConfig, MissionPassUserProgress>? Import()
    {
        if (isImported.Value || Game.Current.Find<DataFolder>() is not { } folder) return null;
        var season = new SafeFile(folder.GetPath(FileName)).Read(file =>
            (string?)JsonNode.Parse(file)?[PropertyName] is { } text && JsonNode.Parse(text) is { } pass ? Read(pass) : null);
        if (season is not null) isImported.Value = true;
        return season;
    }

    static Season<MissionPassEventConfig, MissionPassUserProgress>? Read(JsonNode pass)
    {
        var (key, seasonNumber) = ((string?)pass["eventKey"] ?? "", GetNumber(pass["currentSeason"]));
        if (ConfigLoader.Parse<MissionPassEventConfig>((string?)pass["rawData"], key, EventsJson.Default) is not { } config) return null;
        if (config.GetSeasonStartDate(seasonNumber) is not { } start) return null;
        config.Key = key;
        var checkPoints = GetList(pass["checkPoints"]);
        var steps = checkPoints.SelectMany(checkPoint => GetList(checkPoint?["progresses"])).Sum(GetNumber);
        var progress = new MissionPassUserProgress
        {
            Steps = steps,
            SeenSteps = steps,
            WaitingSteps = GetList(pass["tempData"]).Where(entry => GetNumber(entry?["missionType"]) == LevelMissionType)
                .Sum(entry => GetNumber(entry?["quantity"])),
            OpenCount = GetNumber(pass["openCount"]),
            HasPass = IsTrue(pass["isActivePass"]),
            BankSteps = GetNumber(pass["bonusBankLevel"]),
            Claimed = [.. checkPoints.Index().SelectMany(checkPoint => new[]
            {
                (Key: "rewardDataFree", IsVip: false), (Key: "rewardDataVip", IsVip: true),
            }.Where(gift => IsTrue(checkPoint.Item?[gift.Key]?["isClaimed"])).Select(gift => new PassGift(checkPoint.Index, gift.IsVip)))],
        };
        return new(key, start, seasonNumber, config, config.IsValid ? new PassState(config.Plan, progress).Advance(0) : progress);
    }

    static JsonArray GetList(JsonNode? node) => node as JsonArray ?? [];
    static int GetNumber(JsonNode? node) => (int?)node ?? 0;
    static bool IsTrue(JsonNode? node) => (bool?)node ?? false;
}
