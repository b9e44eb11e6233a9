using System.Text.Json.Serialization;

namespace Trillium.Social;

/// <summary>Serializer context for everything that this project stores as JSON.</summary>
[JsonSerializable(typeof(ChatHistoryData))]
sealed partial class SocialJson : JsonSerializerContext;
