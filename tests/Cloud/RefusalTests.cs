using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class RefusalTests
{
    [Fact]
    public void Who_is_refused_again_and_again_stands_in_the_log_once_an_hour()
    {
        var (clock, log, heard) = (new HandClock(), new List<string>(), new List<Fields>());
        using var host = new CloudHost(new SqliteDatabase(), time: clock, log: log.Add);
        using var key = new DeviceKey();
        using var line = host.Connect(heard.Add, "10.0.0.1");
        host.Work();
        line.Send(new() { ["do"] = "greet", ["key"] = key.Public, ["signature"] = key.Sign(heard[0].Text("challenge")) });
        line.Send(new() { ["do"] = "enterAnonymously" });
        host.Work();
        var account = heard[^1].Map("value")!.Text("id");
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
}
