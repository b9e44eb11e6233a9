using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>A line that speaks for itself, to a host that works when it is told to.</summary>
public sealed class HostTests : IDisposable
{
    readonly HandClock clock = new();
    readonly List<string> log = [];
    readonly List<Fields> heard = [];
    readonly DeviceKey key = new();
    readonly CloudHost host;
    readonly ILine line;
    readonly string account;

    public HostTests()
    {
        host = new(new SqliteDatabase(), time: clock, log: log.Add);
        line = host.Connect(heard.Add, "10.0.0.1");
        host.Work();
        line.Send(new() { ["do"] = "greet", ["key"] = key.Public, ["signature"] = key.Sign(heard[0].Text("challenge")) });
        line.Send(new() { ["do"] = "enterAnonymously" });
        host.Work();
        account = heard[^1].Map("value")!.Text("id");
    }

    public void Dispose()
    {
        line.Dispose();
        host.Dispose();
        key.Dispose();
    }

    [Fact]
    public void Who_is_refused_again_and_again_stands_in_the_log_once_an_hour()
    {
        for (var hour = 1; hour <= 2; hour++)
        {
            for (var i = 0; i < 200; i++) line.Send(new() { ["do"] = "read", ["path"] = $"OwnAccount/{account}" });
            host.Work();
            Assert.Equal(hour, log.Count);
            Assert.Contains("10.0.0.1", log[^1]);
            Assert.Contains(account, log[^1]);
            clock.Pass(TimeSpan.FromHours(1.1));
        }
    }

    [Fact]
    public void What_was_refused_leaves_nothing_behind_for_what_came_together_with_it()
    {
        line.Send(new() { ["do"] = "call", ["name"] = "createGuild", ["arguments"] = new Fields { ["name"] = "The Team" } });
        host.Work();
        var guild = heard[^1].Map("value")!.Text("id");
        // The first is too long, which is seen only when the pause until the next ask has begun.
        foreach (var note in new[] { new string('!', 100_000), "" })
            line.Send(new()
            {
                ["do"] = "add", ["collection"] = "UserChat",
                ["fields"] = new Fields { ["channel"] = guild, ["typeChat"] = "donate_coin", ["isPublic"] = true, ["note"] = note },
            });
        host.Work();
        Assert.Equal([true, false], heard.TakeLast(2).Select(answer => answer.ContainsKey("error")));
    }

    [Fact]
    public void A_device_listens_to_so_much_at_once()
    {
        for (var i = 0; i < 50; i++)
            line.Send(new() { ["do"] = "listen", ["listener"] = i, ["query"] = Wire.Write(new Query("User").Where("level", i)) });
        host.Work();
        Assert.Equal(30, heard.Count(message => message.ContainsKey("listener")));
    }
}
