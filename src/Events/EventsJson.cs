using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>Whatever the events read from settings or keep as JSON; what is not listed here cannot be.</summary>
[JsonSerializable(typeof(GameEventConfig))]
[JsonSerializable(typeof(GameEventData))]
[JsonSerializable(typeof(RewardPack[]))]
[JsonSerializable(typeof(Season<WeeklyChallengeEventConfig>))]
[JsonSerializable(typeof(UserProgress))]
[JsonSerializable(typeof(Season<TournamentEventConfig>))]
[JsonSerializable(typeof(RaceProgress))]
[JsonSerializable(typeof(Season<MissionPassEventConfig>))]
[JsonSerializable(typeof(MissionPassUserProgress))]
sealed partial class EventsJson : JsonSerializerContext;
