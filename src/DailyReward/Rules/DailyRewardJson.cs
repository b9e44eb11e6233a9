using System.Text.Json.Serialization;

namespace Trillium.DailyReward;

/// <summary>Whatever the daily reward reads from settings.</summary>
[JsonSerializable(typeof(DailyRewardConfig))]
sealed partial class DailyRewardJson : JsonSerializerContext;
