using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Serializer context for the settings and stored data of live events. An event can have a context of its own instead.</summary>
[JsonSerializable(typeof(GameEventConfig))]
[JsonSerializable(typeof(GameEventData))]
[JsonSerializable(typeof(RewardPack[]))]
[JsonSerializable(typeof(Dictionary<string, Season<WeeklyChallengeEventConfig, UserProgress>>))]
[JsonSerializable(typeof(Dictionary<string, Season<TournamentEventConfig, RaceProgress>>))]
[JsonSerializable(typeof(Dictionary<string, Season<MissionPassEventConfig, MissionPassUserProgress>>))]
sealed partial class EventsJson : JsonSerializerContext;
