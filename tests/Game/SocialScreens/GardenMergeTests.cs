using Trillium.Engine;
using Trillium.SocialScreens;

namespace Trillium.Tests;

/// <summary>Merges the progress of a player, called garden, from two devices that have changed the same earlier version.</summary>
public sealed class GardenMergeTests
{
    const string Count = "coins", Found = "pieces", Other = "other";

    static StorageScope? GetScope(string key) => key switch { Count => StorageScope.Count, Found => StorageScope.Pieces, _ => StorageScope.Account };

    static GardenSnapshot CreateGarden(string key, string? text, int level = 5)
    {
        var values = new Dictionary<string, string> { ["level"] = $"{level}" };
        if (text is not null) values[key] = text;
        return new(values);
    }

    [Theory]
    // Changed or deleted on only one device.
    [InlineData(Other, "9", "9", "3", "3")]
    [InlineData(Other, "9", null, "9", null)]
    // Amounts that are earned and spent.
    [InlineData(Count, "100", "130", "90", "120")]
    [InlineData(Count, "100", "130", "130", "160")]
    [InlineData(Count, null, "30", "20", "50")]
    [InlineData(Count, "100", "10", "20", "0")]
    [InlineData(Count, "0", "2000000000", "2000000000", "2147483647")]
    // Levels that were reached and pieces that were found.
    [InlineData(Other, "4", "9", "6", "9")]
    [InlineData(Found, "1,0,8", "3,0,8", "5,4,8", "7,4,8")]
    [InlineData(Found, "1", "3", "5,4", "7,4")]
    // Other values that look like pieces.
    [InlineData(Other, "1,0,8", "3,0,8", "5,4,8", "3,0,8")]
    [InlineData(Other, """{"Order":"1,2"}""", """{"Order":"2,1"}""", """{"Order":"1,1"}""", """{"Order":"2,1"}""")]
    [InlineData(Other, """{"Won":4}""", """{"Won":5,"HasPass":false}""", """{"Won":4,"HasPass":true}""", """{"Won":5,"HasPass":true}""")]
    [InlineData(Other, """{"Old":1,"Won":4}""", """{"Won":5}""", """{"Old":1,"Won":6}""", """{"Won":6}""")]
    // Changed on both devices in the same way.
    [InlineData(Other, """{"Name":"Zoe"}""", """{"Name":"Zoë"}""", """{"Name":"Zoë"}""", """{"Name":"Zoë"}""")]
    // Lists, which can contain equal elements.
    [InlineData(Other, "[1,2]", "[2,3]", "[1,2]", "[2,3]")]
    [InlineData(Other, "[1,2]", "[2]", "[1,2,4]", "[2,4]")]
    [InlineData(Other, "[1,2]", "[1,2,4]", "[2]", "[2,4]")]
    [InlineData(Other, "[1]", "[1,1]", "[1,1,1]", "[1,1,1]")]
    // Other values are taken from the garden with the higher level.
    [InlineData(Other, "oak", "elm", "ash", "elm")]
    public void Changes_on_both_devices_are_merged(string key, string? common, string? ahead, string? behind, string? expected)
    {
        var (one, other) = (CreateGarden(key, ahead, level: 8), CreateGarden(key, behind));
        foreach (var (local, remote) in new[] { (one, other), (other, one) })
        {
            var merge = new GardenMerge(CreateGarden(key, common), GetScope);
            var garden = merge.Merge(local, remote);
            Assert.Equal((8, expected, expected == "0"), (garden.Level, garden.Values.GetValueOrDefault(key), merge.OverspentKeys.Contains(key)));
        }
    }

    [Fact]
    public void Spending_exactly_all_coins_on_two_devices_is_not_reported()
    {
        var merge = new GardenMerge(CreateGarden(Count, "100"), GetScope);
        Assert.Equal("0", merge.Merge(CreateGarden(Count, "60"), CreateGarden(Count, "40")).Values[Count]);
        Assert.Empty(merge.OverspentKeys);
    }

    [Fact]
    public void Higher_amount_is_kept_if_the_common_version_is_unknown() =>
        Assert.Equal("130", new GardenMerge(null, GetScope).Merge(CreateGarden(Count, "130"), CreateGarden(Count, "90")).Values[Count]);
}
