using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class TimeServerManagerTests
{
    readonly Game game = new();
    readonly HandClock clock = new();
    readonly Hand hand;
    readonly Network network = new();

    sealed class Network : INetwork
    {
        public bool IsReachable { get; set; } = true;
    }

    sealed class Server(HandClock clock, int aheadInHours) : ITimeServer
    {
        public bool IsUp { get; set; } = true;
        public int Asked { get; private set; }

        public void Ask(Action<DateTimeOffset?> answer)
        {
            Asked++;
            DateTimeOffset? date = IsUp ? clock.GetUtcNow().AddHours(aheadInHours) : null;
            Game.Current.Post(() => answer(date));
        }
    }

    public TimeServerManagerTests()
    {
        hand = new(game);
        game.Time = clock;
        game.Register<INetwork>(network);
    }

    [Fact]
    public void The_first_server_that_knows_the_time_is_believed_and_no_clock_on_the_device_changes_that()
    {
        Server down = new(clock, 0) { IsUp = false }, up = new(clock, 5), unused = new(clock, 9);
        var time = new TimeServerManager(down, up, unused);
        Assert.Null(time.Known);
        Assert.Equal(clock.Date, time.CurrentDateTime);
        Assert.Equal(DateTime.MinValue, time.GetCurrentDateTime(DateTime.MinValue));

        hand.Wait(0.1f);
        var start = clock.Date;
        clock.Pass(TimeSpan.FromMinutes(7));
        Assert.Equal(start.AddHours(5).AddMinutes(7), time.Known);
        up.IsUp = false;
        unused.IsUp = false;
        clock.Date = clock.Date.AddDays(3);
        hand.Wait(0.1f);
        Assert.Equal(start.AddHours(5).AddMinutes(7), time.Known);
        Assert.Equal(1, unused.Asked);
    }

    [Fact]
    public void Without_a_network_the_device_has_to_do_until_somebody_answers()
    {
        network.IsReachable = false;
        var server = new Server(clock, 2);
        var time = new TimeServerManager(server);
        Assert.Equal(clock.Date, time.Known);
        var changes = 0;
        time.ConnectivityChanged += () => changes++;
        network.IsReachable = true;
        hand.Wait(20);
        Assert.Equal((0, 1), (server.Asked, changes));
        hand.Wait(11);
        Assert.Equal(clock.Date.AddHours(2), time.Known);
    }

    [Fact]
    public void After_a_sleep_the_time_is_asked_for_again()
    {
        var server = new Server(clock, 0);
        var time = new TimeServerManager(server);
        hand.Wait(0.1f);
        clock.Date = clock.Date.AddHours(8);
        hand.Wait(0.1f);
        Assert.Equal(clock.Date, time.Known);
        Assert.Equal(2, server.Asked);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_waits_for_the_time_is_answered_once(bool comes)
    {
        List<bool> answers = [];
        var server = new Silent();
        var time = new TimeServerManager(server);
        time.WaitUntilInitialized(answers.Add, 2);
        hand.Wait(1);
        Assert.Empty(answers);
        if (comes) server.Answer(clock.GetUtcNow());
        hand.Wait(5);
        Assert.Equal([comes], answers);
    }

    sealed class Silent : ITimeServer
    {
        public Action<DateTimeOffset?> Answer { get; private set; } = null!;
        public void Ask(Action<DateTimeOffset?> answer) => Answer = answer;
    }
}
