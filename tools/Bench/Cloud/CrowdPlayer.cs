using System.Diagnostics;
using System.Globalization;
using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>A simulated player who is connected to the cloud, and measures how long chat messages take to arrive.</summary>
sealed class CrowdPlayer : IDisposable
{
    readonly DeviceKey key = new();
    readonly CloudClient client;
    string joinedTeamId = "";

    public CrowdPlayer(string address) =>
        client = new(onMessage => new SocketConnection(address, onMessage), key, post: RunLocked, canReconnect: true);

    /// <summary>Milliseconds between sending and receiving, for each message received.</summary>
    public List<double> Delays { get; } = [];

    public string Id { get; private set; } = "";

    public async Task SignIn()
    {
        var completion = new TaskCompletionSource<CloudUser>(TaskCreationOptions.RunContinuationsAsynchronously);
        RunLocked(() => client.RequestUser("enterAnonymously", [], answer => completion.SetResult(answer.Value!)));
        Id = (await completion.Task).Id;
        await SendRequest("merge",
            new() { ["path"] = $"User/{Id}", ["fields"] = new Fields { ["displayName"] = "Somebody", ["firebaseUserId"] = Id } });
    }

    /// <summary>Returns the ID of the new team.</summary>
    public async Task<string> CreateTeam(string name) => (await Call("createGuild", new() { ["name"] = name })).GetString("id");

    /// <summary>Also subscribes to the team's chat.</summary>
    public async Task JoinTeam(string teamId)
    {
        joinedTeamId = teamId;
        await Call("sendGuildApplication", new() { ["guildId"] = teamId });
        var isFirstResult = true;
        var lastMessageTime = default(Timestamp);
        var completion = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var query = new Query("UserChat").Where("channel", teamId).OrderBy("updatedAt", isDescending: true) with { Limit = 50 };
        RunLocked(() => client.Subscribe(query, messages =>
        {
            foreach (var message in messages.TakeWhile(message => message.Fields.GetTimestamp("createdAt") > lastMessageTime && !isFirstResult))
                Delays.Add(Stopwatch.GetElapsedTime(long.Parse(message.Fields.GetString("message"), CultureInfo.InvariantCulture)).TotalMilliseconds);
            if (messages.Count > 0) lastMessageTime = messages[0].Fields.GetTimestamp("createdAt")!.Value;
            isFirstResult = false;
            completion.TrySetResult();
        }));
        await completion.Task;
    }

    public Task SendMessage() => SendRequest("add", new()
    {
        ["collection"] = "UserChat",
        ["fields"] = new Fields
        {
            ["channel"] = joinedTeamId, ["typeChat"] = "normal", ["message"] = Stopwatch.GetTimestamp().ToString(CultureInfo.InvariantCulture),
        },
    });

    public void Dispose() => client.Dispose();

    public async Task<Fields> Call(string name, Fields arguments) =>
        (Fields)(await SendRequest("call", new() { ["name"] = name, ["arguments"] = arguments }))!;

    public Task<object?> SendRequest(string operation, Fields message)
    {
        var completion = new TaskCompletionSource<object?>(TaskCreationOptions.RunContinuationsAsynchronously);
        RunLocked(() => client.SendRequest(operation, message, result =>
        {
            if (result.Error is { } error) completion.SetException(new RequestRejectedException(error));
            else completion.SetResult(result.Value);
        }));
        return completion.Task;
    }

    /// <summary>Runs an action under a lock, because the client is not thread-safe.</summary>
    void RunLocked(Action action)
    {
        lock (key) action();
    }
}
