using Trillium.Board;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class BoosterTypeTests
{
    readonly HandClock clock = new();

    public BoosterTypeTests() => _ = new Game { Time = clock };

    [Fact]
    public void No_two_boosters_share_a_stored_key_a_code_or_a_bit()
    {
        var keys = BoosterType.AllBoosters.Select(booster => booster.Key).Concat(TimedBooster.All.Select(booster => booster.Key)).ToArray();
        var codes = BoosterType.AllBoosters.Select(booster => booster.Code).Concat(TimedBooster.All.Select(booster => booster.Code)).ToArray();
        Assert.Equal(keys.Length, keys.Distinct().Count());
        Assert.Equal(codes.Length, codes.Distinct().Count());
        Assert.Equal(BoosterType.AllBoosters.Count, BoosterType.AllBoosters.Select(booster => booster.Number).Distinct().Count());
    }

    [Fact]
    public void Minutes_of_a_timed_booster_add_up()
    {
        foreach (var _ in new[] { 1, 2 }) TimedBooster.ExtraTime.Reward.Grant(30, "test");
        Assert.Equal(clock.Date.AddHours(1), TimedBooster.ExtraTime.Ends);
        Assert.False(TimedBooster.Thunder.IsRunning);
        clock.Pass(TimeSpan.FromHours(2));
        Assert.False(TimedBooster.ExtraTime.IsRunning);
        TimedBooster.ExtraTime.Reward.Grant(5, "test");
        Assert.Equal(clock.Date.AddMinutes(5), TimedBooster.ExtraTime.Ends);
    }

    [Fact]
    public void The_lessons_shown_travel_as_one_number()
    {
        BoosterType.BoosterTutorialStatus = 35;
        new Stored<bool>("usedHint", false, Fate.Device).Value = true;
        Assert.Equal(35, BoosterType.BoosterTutorialStatus);
        BoosterType.BoosterTutorialStatus = 12;
        Assert.Equal(0, BoosterType.BoosterTutorialStatus);
    }
}
