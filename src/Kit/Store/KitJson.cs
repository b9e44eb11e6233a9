using System.Text.Json.Serialization;

namespace Trillium.Kit;

/// <summary>Types that the kit stores as JSON.</summary>
[JsonSerializable(typeof(PurchasedSpendHistory))]
sealed partial class KitJson : JsonSerializerContext;
