using System.Text.Json.Serialization;

namespace Trillium.SpecialWeek;

/// <summary>The player's progress in one feast, such as Christmas.</summary>
public sealed record SpecialWeekUserData
{
    /// <summary>Name of the feast in the settings.</summary>
    [JsonPropertyName("_specialWeekString")]
    public string Type { get => field ?? ""; init; }

    [JsonPropertyName("_startDateString")]
    public string StartDate { get => field ?? ""; init; }

    /// <summary>Number of games won.</summary>
    public int CurrentProgressLevel { get; init; }

    /// <summary>Number of won games that the player has seen on the map; null for all.</summary>
    public int? SeenProgressLevel { get; init; }

    /// <summary>One bit for each day, beginning with the lowest. It is set if the rewards in the day's chest were granted.</summary>
    public ulong ClaimedReward { get; init; }

    /// <summary>Index of the next game's first picture in the feast's list of pictures, which repeats endlessly.</summary>
    public int StartObjectIndex { get; init; }

    /// <summary>Day and number of the player's next game, both counted from 0.</summary>
    [JsonIgnore]
    public (int Day, int Game) CurrentLevel =>
        (CurrentProgressLevel / SpecialWeekMasterData.GamesPerLevel, CurrentProgressLevel % SpecialWeekMasterData.GamesPerLevel);

    /// <summary>The progress that the player last saw on the map.</summary>
    [JsonIgnore]
    public SpecialWeekUserData Seen => this with { CurrentProgressLevel = SeenProgressLevel ?? CurrentProgressLevel };

    /// <summary>Whether the rewards in the chest of a day were granted. Days are counted from 0.</summary>
    public bool CheckClaimedReward(int day) => (ClaimedReward >> day & 1) != 0;

    /// <summary>Whether this is the player's progress in the feast. Feasts that begin on the same day share it.</summary>
    public bool IsMatchWithMasterData(SpecialWeekMasterData week) => StartDate == week.StartDateString;
}

[JsonSerializable(typeof(SpecialWeekUserData))]
sealed partial class SpecialWeekJson : JsonSerializerContext;
