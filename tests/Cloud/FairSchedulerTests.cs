using Trillium.Cloud;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class FairSchedulerTests
{
    /// <summary>A busy machine can interrupt one attempt, but not all three.</summary>
    [Fact]
    public void Heavy_users_do_not_delay_others() => Assert.InRange(Enumerable.Range(0, 3).Min(_ => CountAnswersUntilPlayerIsServed()), 1, 500);

    [Fact]
    public void Many_subscriptions_do_not_slow_down_writes()
    {
        using var host = new CloudHost(new SqliteDatabase());
        var marks = new Fields();
        for (var i = 0; i < 10; i++) marks[$"mark{i}"] = true;
        var connections = Enumerable.Range(0, 100).Select(_ => new Device(key => new LocalCloud(host, key)).SignInAs("Eve")).ToList();
        // A busy machine can interrupt one attempt, but not all three.
        double Write() => Enumerable.Range(0, 3).Min(round =>
        {
            foreach (var eve in connections) eve.Cloud.Documents.Merge($"User/{eve.Id}", new() { ["round"] = round, ["marks"] = marks }, _ => { });
            var start = TimeProvider.System.GetTimestamp();
            host.Work();
            return TimeProvider.System.GetElapsedTime(start).TotalSeconds;
        });
        var baseline = Write();
        var query = marks.Keys.Aggregate(new Query("User"), (previous, mark) => previous.Where($"marks.{mark}", true));
        foreach (var (number, eve) in connections.Index())
            // No document matches.
            for (var i = 0; i < 30; i++) eve.Cloud.Documents.Subscribe(query.Where("number", number * 30 + i), _ => { });
        host.Work();
        Assert.InRange(Write(), 0, 10 * baseline);
    }

    /// <summary>Returns the number of answers sent before the player has received all of theirs.</summary>
    static int CountAnswersUntilPlayerIsServed()
    {
        using var host = new CloudHost(new SqliteDatabase());
        List<string> answered = [];
        List<ICloudConnection> connections = [];
        void Send(string client, int times)
        {
            connections.Add(host.Connect(message =>
            {
                if (message.ContainsKey("answer")) answered.Add(client);
            }, address: client));
            for (var i = 0; i < times; i++) connections[^1].Send(new() { ["do"] = "greet", ["number"] = i });
        }
        // The first request takes long.
        Send("nobody", 1);
        host.Work();
        for (var i = 0; i < 400; i++) Send("rogue", 5);
        Send("player", 4);
        host.Work();
        Assert.Equal(2005, answered.Count);
        return answered.LastIndexOf("player");
    }
}
