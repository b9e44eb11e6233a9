using Trillium.App;
using Trillium.Board;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class BoosterTypeTests
{
    readonly Game game = new() { Time = new HandClock() };

    [Fact]
    public void Players_start_with_three_of_each_and_never_have_fewer_than_none()
    {
        List<BoosterType> told = [];
        BoosterTypeExtensions.BoosterUpdate += told.Add;
        Assert.All(BoosterTypeExtensions.AllBoosters, booster => Assert.Equal(3, booster.GetTotal()));
        BoosterType.TileReturn.Increase(-5);
        BoosterType.Shuffle.Increase(2);
        Assert.Equal([5, 3, 3, 0], BoosterTypeExtensions.AllBoosters.Select(booster => booster.GetTotal()));
        Assert.Equal([BoosterType.TileReturn, BoosterType.Shuffle], told);
        GameData.DeleteDeviceData();
        Assert.Equal(3, BoosterType.TileReturn.GetTotal());
    }

    [Theory]
    [InlineData("S", BoosterType.Shuffle)]
    [InlineData("U", BoosterType.TileReturn)]
    [InlineData("s", null)]
    [InlineData("non", null)]
    [InlineData("C", null)]
    public void Codes_name_the_boosters_that_can_be_counted(string code, BoosterType? booster) =>
        Assert.Equal(booster, BoosterTypeExtensions.TryToConvertBoosterType(code));

    [Fact]
    public void Unlimited_time_adds_up_for_the_timed_ones_alone()
    {
        foreach (var _ in new[] { 1, 2 }) BoosterType.ExtraTime.IncreaseUnlimitedTime(TimeSpan.FromMinutes(30));
        BoosterType.Hint.IncreaseUnlimitedTime(TimeSpan.FromMinutes(30));
        Assert.Equal(((HandClock)game.Time).Date.AddHours(1), BoosterType.ExtraTime.GetUnlimitedExpiryDate());
        Assert.False(BoosterType.Hint.IsUnlimitedTime());
        new Stored<string>("nonUnlimitExpiryDate", "", Fate.Progress).Value = "damaged";
        Assert.False(BoosterType.ExtraTime.IsUnlimitedTime());
    }

    [Fact]
    public void The_lessons_shown_travel_as_one_number()
    {
        BoosterTypeExtensions.BoosterTutorialStatus = 35;
        new Stored<bool>("usedHint", false, Fate.Device).Value = true;
        Assert.Equal(35, BoosterTypeExtensions.BoosterTutorialStatus);
        BoosterTypeExtensions.BoosterTutorialStatus = 12;
        Assert.Equal(0, BoosterTypeExtensions.BoosterTutorialStatus);
    }
}
