using System.Text.Json.Serialization;

namespace Trillium.DailyReward;

/// <summary>Serializer context of the daily reward's settings.</summary>
[JsonSerializable(typeof(DailyRewardConfig))]
sealed partial class DailyRewardJson : JsonSerializerContext;
