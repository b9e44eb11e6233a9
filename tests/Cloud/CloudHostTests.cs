using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Tests the host with messages as a client would send them. Here the host has no thread: it processes messages when the test calls
/// Work.</summary>
public sealed class CloudHostTests : IDisposable
{
    readonly ManualClock clock = new();
    readonly List<string> log = [];
    readonly List<Fields> received = [];
    readonly DeviceKey key = new();
    readonly CloudHost host;
    readonly ICloudConnection connection;
    readonly string accountId;

    public CloudHostTests()
    {
        host = new(new SqliteDatabase(), time: clock, log: log.Add);
        connection = Connect(key, "10.0.0.1");
        connection.Send(new() { ["do"] = "enterAnonymously" });
        host.Work();
        accountId = received[^1].GetFields("value")!.GetString("id");
    }

    public void Dispose()
    {
        connection.Dispose();
        host.Dispose();
        key.Dispose();
    }

    ICloudConnection Connect(DeviceKey deviceKey, string networkAddress)
    {
        var newConnection = host.Connect(received.Add, networkAddress);
        host.Work();
        var signature = deviceKey.Sign(received[^1].GetString("challenge"));
        newConnection.Send(new() { ["do"] = "greet", ["key"] = deviceKey.PublicKey, ["signature"] = signature });
        host.Work();
        return newConnection;
    }

    /// <summary>Games recognize a cloud by its id, and would otherwise lose the player's account.</summary>
    [Fact]
    public void Cloud_keeps_its_id_after_a_restart()
    {
        using var folder = new TemporaryFolder();
        string GetId(string database)
        {
            using var restartedHost = new CloudHost(new SqliteDatabase(folder.GetPath(database)));
            using var device = new Device(deviceKey => new LocalCloud(restartedHost, deviceKey)).SignInAs("Anna");
            return device.Cloud.Id;
        }
        var id = GetId("cloud.db");
        Assert.NotEmpty(id);
        Assert.Equal(id, GetId("cloud.db"));
        Assert.NotEqual(id, GetId("other.db"));
    }

    /// <summary>Games use the id in the keys of stored values, and a dishonest server can send any text.</summary>
    [Fact]
    public void Game_ignores_a_cloud_id_of_another_format()
    {
        using var folder = new TemporaryFolder();
        var database = new SqliteDatabase(folder.GetPath("cloud.db"));
        using (var store = new Store(database, clock))
        {
            store.Begin();
            store.Write(new(Collections.HostState, "cloud"), new() { ["id"] = "_Account" });
            store.Commit();
        }
        using var dishonestHost = new CloudHost(database);
        using var device = new Device(deviceKey => new LocalCloud(dishonestHost, deviceKey)).SignInAs("Anna");
        Assert.Empty(device.Cloud.Id);
    }

    [Fact]
    public void Many_rejected_requests_are_logged_once_an_hour()
    {
        for (var hour = 1; hour <= 2; hour++)
        {
            for (var i = 0; i < 200; i++) connection.Send(new() { ["do"] = "read", ["path"] = $"OwnAccount/{accountId}" });
            host.Work();
            Assert.Equal(hour, log.Count);
            Assert.Contains("10.0.0.1", log[^1]);
            Assert.Contains(accountId, log[^1]);
            clock.Advance(TimeSpan.FromHours(1.1));
        }
    }

    [Fact]
    public void Subscription_to_an_invalid_query_is_not_logged_as_an_error()
    {
        var query = WireFormat.Write(new Query("User").Where("no field", 1));
        connection.Send(new() { ["do"] = "listen", ["listener"] = 1L, ["query"] = query });
        for (var i = 0; i < 3; i++) host.Work();
        Assert.Empty(log);
    }

    [Fact]
    public void Repeated_request_gets_its_first_answer_not_later_changes()
    {
        long Save(int level, string idempotencyKey)
        {
            var fields = new Fields { ["level"] = level };
            connection.Send(new() { ["do"] = "merge", ["path"] = $"UserJourneys/{accountId}", ["fields"] = fields, ["once"] = idempotencyKey });
            host.Work();
            return received[^1].GetFields("value")!.GetFields("fields")!.GetLong("level");
        }
        Save(1, "first");
        Save(2, "second");
        Assert.Equal(1, Save(1, "first"));
    }

    /// <summary>The first request has deleted the account from which the device came, because no other device could open it.</summary>
    [Fact]
    public void Device_is_linked_even_if_it_has_to_repeat_the_request_after_a_reconnect()
    {
        connection.Send(new() { ["do"] = "call", ["name"] = "createDeviceCode" });
        host.Work();
        var code = received[^1].GetFields("value")!.GetString("code");
        using var otherKey = new DeviceKey();
        using var firstConnection = Connect(otherKey, "10.0.0.2");
        firstConnection.Send(new() { ["do"] = "enterAnonymously" });
        using var secondConnection = Connect(otherKey, "10.0.0.2");
        foreach (var each in new[] { firstConnection, secondConnection })
        {
            each.Send(new() { ["do"] = "enter", ["token"] = code, ["once"] = "first" });
            host.Work();
            Assert.Equal(accountId, received[^1].GetFields("value")?.GetString("id"));
        }
    }

    [Fact]
    public void Device_does_not_get_the_answer_saved_for_another_one()
    {
        using var otherKey = new DeviceKey();
        string SignIn(DeviceKey deviceKey)
        {
            using var device = Connect(deviceKey, "10.0.0.2");
            device.Send(new() { ["do"] = "enterAnonymously", ["once"] = "first" });
            host.Work();
            return received[^1].GetFields("value")!.GetString("id");
        }
        Assert.NotEqual(SignIn(key), SignIn(otherKey));
    }

    [Fact]
    public void Rejected_request_saves_nothing_and_the_next_in_its_batch_succeeds()
    {
        Fields[] changes =
        [
            new() { ["displayName"] = "Anna" },
            // Rejected because the profile becomes too long. By then "gameData", the player's progress, is already written and must be undone.
            new() { ["gameData"] = new Fields { ["level"] = 7 }, ["note"] = new string('!', 100_000) },
            new() { ["country"] = "SE" },
        ];
        foreach (var change in changes) connection.Send(new() { ["do"] = "merge", ["path"] = $"User/{accountId}", ["fields"] = change });
        host.Work();
        Assert.Equal([false, true, false], received.TakeLast(3).Select(answer => answer.ContainsKey("error")));
        Assert.False(received[^1].GetFields("value")!.GetFields("fields")!.ContainsKey("gameData"));
    }

    [Fact]
    public void Client_whose_account_was_deleted_is_told_so_after_a_reconnect()
    {
        connection.Send(new() { ["do"] = "call", ["name"] = "deleteAccount" });
        host.Work();
        using var newConnection = host.Connect(received.Add);
        host.Work();
        newConnection.Send(new()
        {
            ["do"] = "greet", ["key"] = key.PublicKey, ["signature"] = key.Sign(received[^1].GetString("challenge")), ["user"] = accountId,
        });
        newConnection.Send(new() { ["do"] = "read", ["path"] = $"User/{accountId}", ["user"] = accountId });
        host.Work();
        Assert.Equal(CloudClient.AccountGone, received[^1].GetString("error"));
    }

    [Fact]
    public void Subscriptions_of_a_client_are_limited()
    {
        for (var i = 0; i < 50; i++)
            connection.Send(new() { ["do"] = "listen", ["listener"] = i, ["query"] = WireFormat.Write(new Query("User").Where("level", i)) });
        host.Work();
        Assert.Equal(5, received.Count(message => message.ContainsKey("listener")));
    }
}
