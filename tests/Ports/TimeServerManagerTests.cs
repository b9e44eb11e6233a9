using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class TimeServerManagerTests
{
    readonly Game game = new();
    readonly ManualClock clock = new();
    readonly InputSimulator input;
    readonly SimulatedNetwork network = new();

    sealed class FakeTimeServer(ManualClock clock, int hoursAhead) : ITimeServer
    {
        public bool IsUp { get; set; } = true;
        public int RequestCount { get; private set; }

        public void RequestTime(Action<DateTimeOffset?> callback)
        {
            RequestCount++;
            DateTimeOffset? date = IsUp ? clock.GetUtcNow().AddHours(hoursAhead) : null;
            Game.Current.Post(() => callback(date));
        }
    }

    public TimeServerManagerTests()
    {
        input = new(game);
        game.Time = clock;
        game.Register<INetwork>(network);
    }

    [Fact]
    public void First_server_that_answers_sets_the_time_whatever_the_device_clock_says()
    {
        FakeTimeServer down = new(clock, 0) { IsUp = false }, up = new(clock, 5), third = new(clock, 9);
        var time = new TimeServerManager(down, up, third);
        Assert.Null(time.KnownDateTime);
        Assert.Equal(clock.UtcNow, time.CurrentDateTime);
        Assert.Equal(DateTime.MinValue, time.GetCurrentDateTime(DateTime.MinValue));

        input.Wait(0.1f);
        var start = clock.UtcNow;
        clock.Advance(TimeSpan.FromMinutes(7));
        Assert.Equal(start.AddHours(5).AddMinutes(7), time.KnownDateTime);
        up.IsUp = false;
        third.IsUp = false;
        clock.UtcNow = clock.UtcNow.AddDays(3);
        input.Wait(0.1f);
        Assert.Equal(start.AddHours(5).AddMinutes(7), time.KnownDateTime);
        Assert.Equal(1, third.RequestCount);
    }

    [Fact]
    public void Device_clock_is_used_offline_until_a_server_answers()
    {
        network.IsReachable = false;
        var server = new FakeTimeServer(clock, 2);
        var time = new TimeServerManager(server);
        Assert.Equal(clock.UtcNow, time.KnownDateTime);
        var changeCount = 0;
        time.ConnectivityChanged += () => changeCount++;
        network.IsReachable = true;
        input.Wait(20);
        Assert.Equal((0, 1), (server.RequestCount, changeCount));
        input.Wait(11);
        Assert.Equal(clock.UtcNow.AddHours(2), time.KnownDateTime);
    }

    [Fact]
    public void Time_is_requested_again_after_the_device_has_slept()
    {
        var server = new FakeTimeServer(clock, 0);
        var time = new TimeServerManager(server);
        input.Wait(0.1f);
        clock.UtcNow = clock.UtcNow.AddHours(8);
        input.Wait(0.1f);
        Assert.Equal(clock.UtcNow, time.KnownDateTime);
        Assert.Equal(2, server.RequestCount);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Callback_that_waits_for_the_time_is_called_once(bool hasAnswer)
    {
        List<bool> results = [];
        var time = new TimeServerManager(network);
        time.WaitUntilInitialized(results.Add, 2);
        input.Wait(1);
        Assert.Empty(results);
        if (hasAnswer) network.SendTime(clock.GetUtcNow());
        input.Wait(5);
        Assert.Equal([hasAnswer], results);
    }
}
