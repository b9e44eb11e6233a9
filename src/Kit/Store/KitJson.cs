using System.Text.Json.Serialization;

namespace Trillium.Kit;

/// <summary>Whatever the kit keeps as JSON.</summary>
[JsonSerializable(typeof(PurchasedSpendHistory))]
sealed partial class KitJson : JsonSerializerContext;
