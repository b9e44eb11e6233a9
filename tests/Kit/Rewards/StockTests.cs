using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class StockTests
{
    public StockTests() => _ = new Game();

    [Theory]
    [InlineData(45, "45m")]
    [InlineData(60, "1h")]
    [InlineData(90, "1h30m")]
    [InlineData(1440, "1d")]
    public void Minutes_are_shown_as_days_hours_and_minutes(int minutes, string text) => Assert.Equal(text, TimedReward.FormatMinutes(minutes));

    [Theory]
    [InlineData(-8)]
    [InlineData(0)]
    [InlineData(40)]
    public void Timed_reward_granted_with_a_wrong_clock_has_its_full_length(int clockErrorDays)
    {
        var (network, clock) = (new SimulatedNetwork(), new ManualClock());
        var game = new Game { Time = clock };
        game.Register<INetwork>(network);
        game.Register(new TimeServerManager(network));
        var timedReward = new TimedReward { Key = "hour", Code = "hour", Icon = "" };
        timedReward.Extend(TimeSpan.FromHours(1), "test");
        clock.Advance(TimeSpan.FromMinutes(20));
        Assert.Equal(40, timedReward.Left.TotalMinutes);
        network.SendTime(clock.GetUtcNow().AddDays(-clockErrorDays));
        new InputSimulator(game).Wait();
        Assert.Equal(40, timedReward.Left.TotalMinutes);
        clock.Advance(TimeSpan.FromMinutes(39));
        Assert.True(timedReward.IsRunning);
        clock.Advance(TimeSpan.FromMinutes(1));
        Assert.False(timedReward.IsRunning);

        // An earlier version stored only these times, which can be far in the future.
        foreach (var (name, hours) in new[] { ("Begin", 0), ("Expiry", 1) })
            new Stored<DateTime>($"hourUnlimit{name}Date", default, StorageScope.Account).Value = TimeServerManager.I.UtcNow.AddDays(40)
                .AddHours(hours);
        Assert.Equal(60, timedReward.Left.TotalMinutes);
        clock.Advance(TimeSpan.FromHours(1));
        Assert.False(timedReward.IsRunning);
    }

    [Fact]
    public void TryTake_cannot_overdraw_a_stock_and_every_change_is_reported()
    {
        List<StockChange> changes = [];
        StockChanges.I.Reported += changes.Add;
        Assert.False(Stock.Coins.TryTake(1001, "too much"));
        Assert.False(Stock.Coins.TryTake(-5, "a gift"));
        Assert.True(Stock.Coins.TryTake(900, "a continue"));
        Assert.Equal(100, Stock.Coins.Count);
        Stock.Coins.Change(int.MaxValue, "a treasure");
        Assert.Equal(int.MaxValue, Stock.Coins.Count);
        Assert.Equal(["coins -900 a continue", $"coins {int.MaxValue} a treasure"],
            changes.Select(change => $"{change.Item} {change.Amount} {change.Reason}"));
    }
}
