using System.Text.Json.Serialization;

namespace Trillium.SocialScreens;

/// <summary>What the account's rooms keep as JSON.</summary>
[JsonSerializable(typeof(Dictionary<string, string>[]))]
[JsonSerializable(typeof(EarlierCopy))]
[JsonSerializable(typeof(string[]))]
sealed partial class AccountJson : JsonSerializerContext;
