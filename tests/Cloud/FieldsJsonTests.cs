using System.Text.Json;
using Trillium.Cloud;

namespace Trillium.Tests;

public sealed class FieldsJsonTests
{
    [Theory]
    [InlineData("")]
    [InlineData("[1]")]
    [InlineData("""{"a":""")]
    [InlineData("""{"a":"\ud800"}""")]
    [InlineData("""{"\ud800":1}""")]
    public void What_are_no_fields_is_refused_in_one_way(string json) => Assert.ThrowsAny<JsonException>(() => FieldsJson.Read(json));
}
