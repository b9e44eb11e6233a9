using System.Text.Json.Serialization;

namespace Trillium.Shop;

/// <summary>Whatever the shop reads from settings.</summary>
[JsonSerializable(typeof(PackageLocation))]
[JsonSerializable(typeof(ProductValueList))]
sealed partial class ShopJson : JsonSerializerContext;
