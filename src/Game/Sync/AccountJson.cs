using System.Text.Json.Serialization;

namespace Trillium.SocialScreens;

/// <summary>Types that are stored as JSON by the classes in this folder and by <see cref="SocialMailManager"/>.</summary>
[JsonSerializable(typeof(Dictionary<string, string>[]))]
[JsonSerializable(typeof(LegacyCopy))]
[JsonSerializable(typeof(string[]))]
sealed partial class AccountJson : JsonSerializerContext;
