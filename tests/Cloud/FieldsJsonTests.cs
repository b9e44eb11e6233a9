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
    [InlineData("""{"a":1e999}""")]
    public void Unreadable_JSON_throws_a_JsonException(string json) => Assert.ThrowsAny<JsonException>(() => FieldsJson.Deserialize(json));

    [Theory]
    [InlineData("@001798070400.000000000", true)]
    [InlineData("@-62135596800.999999999", true)]
    [InlineData("@-62135596801.000000000", false)]
    [InlineData("@253402300799.999999999", true)]
    [InlineData("@253402300800.000000000", false)]
    [InlineData("@000000000001.1000000000", false)]
    public void Only_valid_dates_become_timestamps(string text, bool isTimestamp)
    {
        var value = FieldsJson.Deserialize($$"""{"at":"{{text}}"}""")["at"];
        Assert.Equal(isTimestamp, value is Timestamp timestamp && timestamp.Time <= DateTimeOffset.MaxValue);
        if (!isTimestamp) Assert.Equal(text, value);
    }
}
