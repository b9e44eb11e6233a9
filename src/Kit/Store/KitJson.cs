using System.Text.Json.Serialization;

namespace Trillium.Kit;

/// <summary>Whatever the kit keeps as JSON.</summary>
[JsonSerializable(typeof(PurchasedSpendHistory))]
[JsonSerializable(typeof(Receipts))]
sealed partial class KitJson : JsonSerializerContext;
