using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class FairSchedulerTests
{
    /// <summary>Takes the best of three attempts, because other programs on the machine may disturb one.</summary>
    [Fact]
    public void Request_flood_hardly_delays_others() => Assert.InRange(Enumerable.Range(0, 3).Min(_ => CountAnswersUntilPlayerIsServed()), 1, 500);

    [Fact]
    public void Thousands_of_subscriptions_slow_down_writes_at_most_tenfold()
    {
        using var folder = new TemporaryFolder();
        var file = folder.GetPath("cloud.db");
        using var host = new CloudHost(new SqliteDatabase(file));
        var marks = new Fields();
        for (var i = 0; i < 4; i++) marks[$"mark{i}"] = true;
        var devices = Enumerable.Range(0, 100).Select(_ => new Device(key => new LocalCloud(host, key)).SignInAs("Eve")).ToList();
        // Takes the best of three attempts, because other programs on the machine may disturb one.
        double MeasureWriteSeconds() => Enumerable.Range(0, 3).Min(round =>
        {
            foreach (var eve in devices) eve.Cloud.Documents.Merge($"User/{eve.Id}", new() { ["round"] = round, ["marks"] = marks }, _ => { });
            var start = TimeProvider.System.GetTimestamp();
            host.Work();
            return TimeProvider.System.GetElapsedTime(start).TotalSeconds;
        });
        var secondsWithoutSubscriptions = MeasureWriteSeconds();
        var query = marks.Keys.Aggregate(new Query("User"), (previous, mark) => previous.Where($"marks.{mark}", true));
        foreach (var (deviceIndex, eve) in devices.Index())
            // No document matches these queries, so the writes change no result.
            for (var i = 0; i < 30; i++) eve.Cloud.Documents.Subscribe(query.Where("number", deviceIndex * 30 + i), _ => { });
        host.Work();
        // Let the host find so many changes at once that it postpones the next search. With requests, a busy machine finds too few at a time.
        using (var otherServer = new Store(new SqliteDatabase(file), TimeProvider.System))
        {
            otherServer.Begin();
            foreach (var eve in devices) otherServer.Merge(new(Collections.User, eve.Id), new() { ["round"] = -1 });
            otherServer.Commit();
        }
        host.Work();
        Assert.InRange(MeasureWriteSeconds(), 0, 10 * secondsWithoutSubscriptions);
    }

    /// <summary>Returns the number of answers that the host has sent to all clients before the last answer to the player.</summary>
    static int CountAnswersUntilPlayerIsServed()
    {
        using var host = new CloudHost(new SqliteDatabase());
        List<string> answerRecipients = [];
        List<ICloudConnection> connections = [];
        void ConnectAndSend(string network, int requestCount)
        {
            connections.Add(host.Connect(message =>
            {
                if (message.ContainsKey("answer")) answerRecipients.Add(network);
            }, network: network));
            for (var i = 0; i < requestCount; i++) connections[^1].Send(new() { ["do"] = "greet", ["number"] = i });
        }
        // The very first request takes longer than all others, so process it before the clients compete.
        ConnectAndSend("nobody", 1);
        host.Work();
        for (var i = 0; i < 400; i++) ConnectAndSend("rogue", 5);
        ConnectAndSend("player", 4);
        host.Work();
        Assert.Equal(2005, answerRecipients.Count);
        return answerRecipients.LastIndexOf("player");
    }
}
