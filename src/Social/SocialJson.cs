using System.Text.Json.Serialization;

namespace Trillium.Social;

/// <summary>Whatever the social services keep as JSON.</summary>
[JsonSerializable(typeof(ChatHistoryData))]
sealed partial class SocialJson : JsonSerializerContext;
