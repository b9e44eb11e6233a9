using System.Diagnostics;
using System.Globalization;
using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>A connection to the cloud that measures the delay of messages.</summary>
sealed class CrowdPlayer : IDisposable
{
    readonly DeviceKey key = new();
    readonly CloudClient client;
    string guild = "";

    public CrowdPlayer(string address) =>
        client = new(onMessage => new SocketConnection(address, onMessage), key, post: RunLocked, canReconnect: true);

    /// <summary>Milliseconds between sending and receiving, for each message received.</summary>
    public List<double> Delays { get; } = [];

    public string Id { get; private set; } = "";

    public async Task SignIn()
    {
        var user = new TaskCompletionSource<CloudUser>(TaskCreationOptions.RunContinuationsAsynchronously);
        RunLocked(() => client.SignIn("enterAnonymously", [], answer => user.SetResult(answer.Value!)));
        Id = (await user.Task).Id;
        await SendRequest("merge",
            new() { ["path"] = $"User/{Id}", ["fields"] = new Fields { ["displayName"] = "Somebody", ["firebaseUserId"] = Id } });
    }

    public async Task<string> CreateTeam(string name) => (await Call("createGuild", new() { ["name"] = name })).GetString("id");

    public async Task JoinTeam(string team)
    {
        guild = team;
        await Call("sendGuildApplication", new() { ["guildId"] = team });
        var isFirst = true;
        var latest = default(Timestamp);
        var isSubscribed = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var query = new Query("UserChat").Where("channel", team).OrderBy("updatedAt", isDescending: true) with { Limit = 50 };
        RunLocked(() => client.Subscribe(query, messages =>
        {
            foreach (var message in messages.TakeWhile(message => message.Fields.GetTimestamp("createdAt") > latest && !isFirst))
                Delays.Add(Stopwatch.GetElapsedTime(long.Parse(message.Fields.GetString("message"), CultureInfo.InvariantCulture)).TotalMilliseconds);
            if (messages.Count > 0) latest = messages[0].Fields.GetTimestamp("createdAt")!.Value;
            isFirst = false;
            isSubscribed.TrySetResult();
        }));
        await isSubscribed.Task;
    }

    public Task SendMessage() => SendRequest("add", new()
    {
        ["collection"] = "UserChat",
        ["fields"] = new Fields
        {
            ["channel"] = guild, ["typeChat"] = "normal", ["message"] = Stopwatch.GetTimestamp().ToString(CultureInfo.InvariantCulture),
        },
    });

    public void Dispose() => client.Dispose();

    public async Task<Fields> Call(string name, Fields arguments) =>
        (Fields)(await SendRequest("call", new() { ["name"] = name, ["arguments"] = arguments }))!;

    public Task<object?> SendRequest(string operation, Fields message)
    {
        var answer = new TaskCompletionSource<object?>(TaskCreationOptions.RunContinuationsAsynchronously);
        RunLocked(() => client.SendRequest(operation, message, result =>
        {
            if (result.Error is { } error) answer.SetException(new RequestRejectedException(error));
            else answer.SetResult(result.Value);
        }));
        return answer.Task;
    }

    /// <summary>The client is not thread-safe.</summary>
    void RunLocked(Action action)
    {
        lock (key) action();
    }
}
