using Trillium.Engine;
using Trillium.Sync;

namespace Trillium.Tests;

/// <summary>Merges the progress of a player, called garden, from two devices that have changed the same earlier version.</summary>
public sealed class GardenMergeTests
{
    const string Coins = "coins", Pieces = "pieces", Day = "day", VideosToday = "videos today", Other = "other";

    static StorageRule? GetRule(string key) => key switch
    {
        Coins => new(StorageScope.Count),
        Pieces => new(StorageScope.Pieces),
        VideosToday => new(StorageScope.Account, FollowedKey: Day),
        _ => new(StorageScope.Account),
    };

    static GardenSnapshot CreateGarden(string key, string? text, int level = 5)
    {
        var values = new Dictionary<string, string> { ["level"] = $"{level}" };
        if (text is not null) values[key] = text;
        return new(values);
    }

    [Theory]
    // Values that were changed or deleted on only one device.
    [InlineData(Other, "9", "9", "3", "3")]
    [InlineData(Other, "9", null, "9", null)]
    // Amounts that are earned and spent: the changes on both devices are added up.
    [InlineData(Coins, "100", "130", "90", "120")]
    [InlineData(Coins, "100", "130", "130", "160")]
    [InlineData(Coins, null, "30", "20", "50")]
    [InlineData(Coins, "100", "10", "20", "0")]
    [InlineData(Coins, "0", "2000000000", "2000000000", "2147483647")]
    // Levels that were reached, and pieces that were found: the higher level and all pieces remain.
    [InlineData(Other, "4", "9", "6", "9")]
    [InlineData(Pieces, "1,0,8", "3,0,8", "5,4,8", "7,4,8")]
    [InlineData(Pieces, "1", "3", "5,4", "7,4")]
    // Other values that look like pieces are not combined bit by bit. Records are merged field by field.
    [InlineData(Other, "1,0,8", "3,0,8", "5,4,8", "5,4,8")]
    [InlineData(Other, """{"Order":"1,2"}""", """{"Order":"2,1"}""", """{"Order":"1,1"}""", """{"Order":"2,1"}""")]
    [InlineData(Other, """{"Won":4}""", """{"Won":5,"HasPass":false}""", """{"Won":4,"HasPass":true}""", """{"Won":5,"HasPass":true}""")]
    [InlineData(Other, """{"Old":1,"Won":4}""", """{"Won":5}""", """{"Old":1,"Won":6}""", """{"Won":6}""")]
    // A race that was joined on both devices keeps the hours that were left when it began.
    [InlineData(Other, "{}", """{"JoinedAt":"2026-12-30","Hours":60.5}""", """{"JoinedAt":"2026-12-31","Hours":36.5}""",
        """{"JoinedAt":"2026-12-30","Hours":60.5}""")]
    // A season that devices with different settings have begun.
    [InlineData(Other, "{}", """{"Config":{"Checkpoints":[5,9]},"Claimed":[1]}""", """{"Config":{"Checkpoints":[7]},"Claimed":[2]}""",
        """{"Config":{"Checkpoints":[5,9]},"Claimed":[1,2]}""")]
    // Values that were changed in the same way on both devices.
    [InlineData(Other, """{"Name":"Zoe"}""", """{"Name":"Zoë"}""", """{"Name":"Zoë"}""", """{"Name":"Zoë"}""")]
    // Lists, which can contain equal elements.
    [InlineData(Other, "[1,2]", "[2,3]", "[1,2]", "[2,3]")]
    [InlineData(Other, "[1,2]", "[2]", "[1,2,4]", "[2,4]")]
    [InlineData(Other, "[1,2]", "[1,2,4]", "[2]", "[2,4]")]
    [InlineData(Other, "[1]", "[1,1]", "[1,1,1]", "[1,1,1]")]
    // Of other texts, the higher one remains, such as the later date.
    [InlineData(Other, "2026-12-30", "2026-12-31", "2027-01-01", "2027-01-01")]
    public void Changes_on_both_devices_are_merged(string key, string? commonText, string? higherLevelText, string? lowerLevelText, string? expected)
    {
        var (higherLevelGarden, lowerLevelGarden) = (CreateGarden(key, higherLevelText, level: 8), CreateGarden(key, lowerLevelText));
        foreach (var (local, remote) in new[] { (higherLevelGarden, lowerLevelGarden), (lowerLevelGarden, higherLevelGarden) })
        {
            var merge = new GardenMerge(CreateGarden(key, commonText), GetRule);
            var garden = merge.Merge(local, remote);
            Assert.Equal((8, expected, expected == "0"), (garden.Level, garden.Values.GetValueOrDefault(key), merge.OverspentKeys.Contains(key)));
        }
    }

    /// <summary>Each text is a day, with the number of videos watched on it.</summary>
    /// <param name="commonText">Null if the last common version is unknown.</param>
    [Theory]
    // Only one device has begun the new day.
    [InlineData("1 5", "1 10", "2 1", "2 1")]
    [InlineData("1 5", "2 5", "1 10", "2 5")]
    [InlineData("1 5", "1 10", "2 ", "2 ")]
    // Both have, perhaps with the number that they had in common on the day before.
    [InlineData("1 5", "2 5", "2 3", "2 5")]
    [InlineData("1 5", "2 3", "2 5", "2 5")]
    [InlineData("1 5", "2 5", "3 2", "3 2")]
    // No new day.
    [InlineData("1 5", "1 6", "1 5", "1 6")]
    [InlineData("1 5", "1 6", "1 8", "1 8")]
    [InlineData(null, "1 10", "2 1", "2 1")]
    public void Value_that_follows_another_one_comes_from_the_same_device(string? commonText, string oneText, string otherText, string expected)
    {
        static GardenSnapshot Create(string text, int level)
        {
            var garden = CreateGarden(Day, text.Split(' ')[0], level);
            if (text.Split(' ')[1] is { Length: > 0 } videos) garden.Values[VideosToday] = videos;
            return garden;
        }
        foreach (var (oneLevel, otherLevel) in new[] { (5, 8), (8, 5) })
        {
            var merge = new GardenMerge(commonText is null ? null : Create(commonText, level: 5), GetRule);
            var (one, other) = (Create(oneText, oneLevel), Create(otherText, otherLevel));
            foreach (var garden in new[] { merge.Merge(one, other), merge.Merge(other, one) })
                Assert.Equal(expected, $"{garden.Values[Day]} {garden.Values.GetValueOrDefault(VideosToday)}");
        }
    }

    [Fact]
    public void Spending_exactly_all_coins_on_two_devices_is_not_reported()
    {
        var merge = new GardenMerge(CreateGarden(Coins, "100"), GetRule);
        Assert.Equal("0", merge.Merge(CreateGarden(Coins, "60"), CreateGarden(Coins, "40")).Values[Coins]);
        Assert.Empty(merge.OverspentKeys);
    }

    [Fact]
    public void Higher_amount_is_kept_if_the_common_version_is_unknown() =>
        Assert.Equal("130", new GardenMerge(null, GetRule).Merge(CreateGarden(Coins, "130"), CreateGarden(Coins, "90")).Values[Coins]);

    /// <summary>Earlier versions of the game do not count what a device earns and spends.</summary>
    /// <param name="olderText">Coins on the device with an earlier version.</param>
    /// <param name="isIncluded">Whether that device already has the 30 coins that the other one has earned.</param>
    [Theory]
    [InlineData("150", false, "180")]
    [InlineData("180", true, "180")]
    // Spent coins come back.
    [InlineData("60", false, "130")]
    public void Coins_earned_with_an_earlier_version_count_once_if_the_common_version_is_unknown(string olderText, bool isIncluded, string expected)
    {
        var common = CreateCopy("100", "phone", "laptop");
        var newer = ChangeCoins(common, "phone", 30);
        var older = new GardenSnapshot(new((isIncluded ? newer : common).Values) { [Coins] = olderText });
        Assert.Equal(expected, MergeWithoutCommonVersion(newer, older));
    }

    [Fact]
    public void Coins_of_gardens_that_were_never_the_same_are_not_added_up() =>
        Assert.Equal("400", MergeWithoutCommonVersion(ChangeCoins(CreateCopy("100", "phone", "laptop"), "phone", 300),
            ChangeCoins(CreateCopy("100", "phone", "tablet"), "tablet", 200)));

    /// <summary>The tablet has linked the account of the phone and the laptop, and replaced their garden by its own. The laptop has earned 20 coins
    /// since.</summary>
    [Theory]
    [InlineData(900)]
    [InlineData(5000)]
    public void Coins_of_a_replaced_garden_do_not_return_if_the_common_version_is_unknown(int coins)
    {
        var replaced = ChangeCoins(CreateCopy("1000", "phone", "laptop"), "phone", 2000);
        var chosen = ChangeCoins(CreateCopy("100", "tablet"), "tablet", coins - 100);
        var successor = chosen.AsSuccessorOf(replaced, "tablet", [Coins]);
        Assert.Equal($"{coins}", successor.Values[Coins]);
        Assert.Equal($"{coins + 20}", MergeWithoutCommonVersion(successor, ChangeCoins(replaced, "laptop", 20)));
    }

    /// <summary>Creates a garden that includes a copy of each device.</summary>
    static GardenSnapshot CreateCopy(string coins, params string[] devices) =>
        devices.Aggregate(CreateGarden(Coins, coins), (garden, device) => garden.CreateNextCopy(device));

    static GardenSnapshot ChangeCoins(GardenSnapshot garden, string device, int change) =>
        new GardenSnapshot(new(garden.Values) { [Coins] = $"{int.Parse(garden.Values[Coins]) + change}" }).CountChanges(device, garden, [Coins]);

    static string MergeWithoutCommonVersion(GardenSnapshot one, GardenSnapshot other) =>
        new GardenMerge(null, GetRule).Merge(one, other).Values[Coins];
}
