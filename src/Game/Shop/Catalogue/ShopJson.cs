using System.Text.Json.Serialization;

namespace Trillium.Shop;

/// <summary>Serializer context of the shop's settings.</summary>
[JsonSerializable(typeof(PackageLocation))]
[JsonSerializable(typeof(ProductValueList))]
sealed partial class ShopJson : JsonSerializerContext;
