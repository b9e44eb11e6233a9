using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Whatever the events read from settings or keep as JSON; what is not listed here cannot be.</summary>
[JsonSerializable(typeof(GameEventConfig))]
[JsonSerializable(typeof(GameEventData))]
[JsonSerializable(typeof(RewardPack[]))]
[JsonSerializable(typeof(Dictionary<string, Season<WeeklyChallengeEventConfig, UserProgress>>))]
[JsonSerializable(typeof(Dictionary<string, Season<TournamentEventConfig, RaceProgress>>))]
[JsonSerializable(typeof(Dictionary<string, Season<MissionPassEventConfig, MissionPassUserProgress>>))]
sealed partial class EventsJson : JsonSerializerContext;
