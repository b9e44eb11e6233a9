using System.Text.Json.Serialization;

namespace Trillium.SocialScreens;

/// <summary>What the account's rooms keep as JSON.</summary>
[JsonSerializable(typeof(CommonCopy))]
sealed partial class AccountJson : JsonSerializerContext;
