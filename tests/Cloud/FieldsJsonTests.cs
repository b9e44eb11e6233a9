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
    public void What_are_no_fields_is_refused_in_one_way(string json) => Assert.ThrowsAny<JsonException>(() => FieldsJson.Read(json));

    [Theory]
    [InlineData("@001798070400.000000000", true)]
    [InlineData("@-62135596800.999999999", true)]
    [InlineData("@-62135596801.000000000", false)]
    [InlineData("@253402300799.999999999", true)]
    [InlineData("@253402300800.000000000", false)]
    [InlineData("@000000000001.1000000000", false)]
    public void Only_what_has_a_date_is_a_moment(string text, bool isMoment)
    {
        var read = FieldsJson.Read($$"""{"at":"{{text}}"}""")["at"];
        Assert.Equal(isMoment, read is Stamp moment && moment.Date <= DateTimeOffset.MaxValue);
        if (!isMoment) Assert.Equal(text, read);
    }
}
