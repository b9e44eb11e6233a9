using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class FairSchedulerTests
{
    /// <summary>Takes the best of three attempts, because other programs on the machine may disturb one.</summary>
    [Fact]
    public void Request_flood_hardly_delays_others() => Assert.InRange(Enumerable.Range(0, 3).Min(_ => CountAnswersUntilPlayerIsServed()), 1, 500);

    /// <summary>Counts answers instead of measuring the time, because other programs on the machine may slow the host down.</summary>
    [Fact]
    public void Requests_are_answered_while_many_changes_are_compared_with_many_subscriptions()
    {
        using var folder = new TemporaryFolder();
        var file = folder.GetPath("cloud.db");
        using var host = new CloudHost(new SqliteDatabase(file));
        // Several fields, so that each comparison takes longer.
        var marks = new Fields();
        for (var i = 0; i < 4; i++) marks[$"mark{i}"] = true;
        var query = marks.Keys.Aggregate(new Query(Collections.User), (previous, mark) => previous.Where($"marks.{mark}", true));
        CloudClient SignIn()
        {
            var client = new CloudClient(onMessage => host.Connect(onMessage), new(), action => action(), canReconnect: false);
            client.RequestUser("enterAnonymously", [], _ => { });
            host.Work();
            return client;
        }
        for (var clientIndex = 0; clientIndex < 100; clientIndex++)
        {
            var client = SignIn();
            // No document matches these queries, so nothing is sent.
            for (var i = 0; i < 5; i++) client.Subscribe(query.Where("number", clientIndex * 5 + i), _ => { });
        }
        var player = SignIn();
        var (answerCount, teamCount) = (0, 0);
        player.Subscribe(new(Collections.Guild), teams => teamCount = teams.Count);
        host.Work();
        // Another server on the same database commits all changes at once, the team last.
        using (var otherServer = new Store(new SqliteDatabase(file), TimeProvider.System))
        {
            otherServer.Begin();
            for (var i = 0; i < 1000; i++) otherServer.Write(new(Collections.User, $"user{i}"), new() { ["marks"] = marks, ["number"] = -1 });
            otherServer.Write(new(Collections.Guild, "last"), new() { ["name"] = "Last" });
            otherServer.Commit();
        }
        void SendRequestsUntilTeamIsReported() => player.SendRequest("read", new() { ["path"] = $"User/{player.User!.Id}" }, _ =>
        {
            answerCount++;
            if (teamCount == 0) SendRequestsUntilTeamIsReported();
        });
        SendRequestsUntilTeamIsReported();
        host.Work();
        Assert.Equal(1, teamCount);
        Assert.InRange(answerCount, 1000, int.MaxValue);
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
