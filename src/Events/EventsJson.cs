using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Serializer context of the live events. Every type that an event reads from settings or stores as JSON must be listed here.</summary>
[JsonSerializable(typeof(GameEventConfig))]
[JsonSerializable(typeof(GameEventData))]
[JsonSerializable(typeof(RewardPack[]))]
[JsonSerializable(typeof(Dictionary<string, Season<WeeklyChallengeEventConfig, UserProgress>>))]
[JsonSerializable(typeof(Dictionary<string, Season<TournamentEventConfig, RaceProgress>>))]
[JsonSerializable(typeof(Dictionary<string, Season<MissionPassEventConfig, MissionPassUserProgress>>))]
sealed partial class EventsJson : JsonSerializerContext;
