using Trillium.Engine;
using Trillium.SocialScreens;

namespace Trillium.Tests;

public sealed class JoiningTests
{
    const string Count = "coins", Found = "pieces", Other = "other";

    static Fate? FateOf(string key) => key switch { Count => Fate.Count, Found => Fate.Pieces, _ => Fate.Account };

    static Garden Of(string key, string? text, int level = 5)
    {
        var values = new Dictionary<string, string> { ["level"] = $"{level}" };
        if (text is not null) values[key] = text;
        return new(values);
    }

    [Theory]
    // What only one side has changed, or deleted.
    [InlineData(Other, "9", "9", "3", "3")]
    [InlineData(Other, "9", null, "9", null)]
    // What is earned and spent.
    [InlineData(Count, "100", "130", "90", "120")]
    [InlineData(Count, "100", "130", "130", "160")]
    [InlineData(Count, null, "30", "20", "50")]
    [InlineData(Count, "100", "10", "20", "0")]
    [InlineData(Count, "0", "2000000000", "2000000000", "2147483647")]
    // What was reached, obtained, found.
    [InlineData(Other, "4", "9", "6", "9")]
    [InlineData(Found, "1,0,8", "3,0,8", "5,4,8", "7,4,8")]
    [InlineData(Found, "1", "3", "5,4", "7,4")]
    // What only looks like pieces is none.
    [InlineData(Other, "1,0,8", "3,0,8", "5,4,8", "3,0,8")]
    [InlineData(Other, """{"Order":"1,2"}""", """{"Order":"2,1"}""", """{"Order":"1,1"}""", """{"Order":"2,1"}""")]
    [InlineData(Other, """{"Won":4}""", """{"Won":5,"HasPass":false}""", """{"Won":4,"HasPass":true}""", """{"Won":5,"HasPass":true}""")]
    [InlineData(Other, """{"Old":1,"Won":4}""", """{"Won":5}""", """{"Old":1,"Won":6}""", """{"Won":6}""")]
    // Both have changed it alike: letter by letter.
    [InlineData(Other, """{"Name":"Zoe"}""", """{"Name":"Zoë"}""", """{"Name":"Zoë"}""", """{"Name":"Zoë"}""")]
    // Lists: one more that is like another is one more.
    [InlineData(Other, "[1,2]", "[2,3]", "[1,2]", "[2,3]")]
    [InlineData(Other, "[1,2]", "[2]", "[1,2,4]", "[2,4]")]
    [InlineData(Other, "[1,2]", "[1,2,4]", "[2]", "[2,4]")]
    [InlineData(Other, "[1]", "[1,1]", "[1,1,1]", "[1,1,1]")]
    // All else is the affair of who has come further.
    [InlineData(Other, "oak", "elm", "ash", "elm")]
    public void What_both_have_changed_is_joined(string key, string? common, string? ahead, string? behind, string? joined)
    {
        var (one, other) = (Of(key, ahead, level: 8), Of(key, behind));
        foreach (var (here, there) in new[] { (one, other), (other, one) })
        {
            var joining = new Joining(Of(key, common), FateOf);
            var garden = joining.Join(here, there);
            Assert.Equal((8, joined, joined == "0"), (garden.Level, garden.Values.GetValueOrDefault(key), joining.SpentTwice.Contains(key)));
        }
    }

    [Fact]
    public void Who_has_spent_all_on_two_devices_and_no_more_is_not_told_so()
    {
        var joining = new Joining(Of(Count, "100"), FateOf);
        Assert.Equal("0", joining.Join(Of(Count, "60"), Of(Count, "40")).Values[Count]);
        Assert.Empty(joining.SpentTwice);
    }

    [Fact]
    public void Where_nobody_knows_what_both_had_in_common_nothing_is_lost() =>
        Assert.Equal("130", new Joining(null, FateOf).Join(Of(Count, "130"), Of(Count, "90")).Values[Count]);
}
