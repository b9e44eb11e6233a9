using System.Text.Json.Serialization;

namespace Trillium.SpecialWeek;

/// <summary>How far the player has come in one week.</summary>
public sealed record SpecialWeekUserData
{
    [JsonPropertyName("_specialWeekString")]
    public string Type { get => field ?? ""; init; }

    [JsonPropertyName("_startDateString")]
    public string StartDate { get => field ?? ""; init; }

    /// <summary>The games won.</summary>
    public int CurrentProgressLevel { get; init; }

    /// <summary>A bit for each chest that was paid, the first day's the lowest.</summary>
    public ulong ClaimedReward { get; init; }

    /// <summary>The first kind of pieces in the next game.</summary>
    public int StartObjectIndex { get; init; }

    /// <summary>The day whose games are played, and the next one of them, both counted from 0.</summary>
    [JsonIgnore]
    public (int Day, int Game) CurrentLevel =>
        (CurrentProgressLevel / SpecialWeekMasterData.GamesPerLevel, CurrentProgressLevel % SpecialWeekMasterData.GamesPerLevel);

    public bool CheckClaimedReward(int day) => (ClaimedReward >> day & 1) != 0;

    public bool IsMatchWithMasterData(SpecialWeekMasterData week) => (Type, StartDate) == (week.Type.OriginName, week.StartDateString);
}

[JsonSerializable(typeof(SpecialWeekUserData))]
sealed partial class SpecialWeekJson : JsonSerializerContext;
