using System.Text.Json.Serialization;
using Trillium.SocialScreens;

namespace Trillium.Sync;

/// <summary>Types that are stored as JSON by the classes in this folder and by <see cref="SocialMailManager"/>.</summary>
[JsonSerializable(typeof(Dictionary<string, string>[]))]
[JsonSerializable(typeof(LegacyCopy))]
[JsonSerializable(typeof(string[]))]
sealed partial class AccountJson : JsonSerializerContext;
