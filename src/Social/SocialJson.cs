using System.Text.Json.Serialization;

namespace Trillium.Social;

/// <summary>Everything that this project stores as JSON.</summary>
[JsonSerializable(typeof(ChatHistoryData))]
sealed partial class SocialJson : JsonSerializerContext;
