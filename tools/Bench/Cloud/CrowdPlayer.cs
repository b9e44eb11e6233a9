using System.Diagnostics;
using System.Globalization;
using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>Nothing but a line to the cloud, and an ear.</summary>
sealed class CrowdPlayer : IDisposable
{
    readonly DeviceKey key = new();
    readonly CloudClient client;
    string guild = "";

    public CrowdPlayer(string address) => client = new(tell => new SocketLine(address, tell), key, post: Do, canBreak: true);

    /// <summary>Milliseconds from saying to hearing, for each message heard.</summary>
    public List<double> Delays { get; } = [];

    public string Id { get; private set; } = "";

    public async Task Enter()
    {
        var user = new TaskCompletionSource<CloudUser>(TaskCreationOptions.RunContinuationsAsynchronously);
        Do(() => client.SignIn("enterAnonymously", [], answer => user.SetResult(answer.Value!)));
        Id = (await user.Task).Id;
        await Ask("merge", new() { ["path"] = $"User/{Id}", ["fields"] = new Fields { ["displayName"] = "Somebody", ["firebaseUserId"] = Id } });
    }

    public async Task<string> Found(string name) => (await Call("createGuild", new() { ["name"] = name })).Text("id");

    public async Task Join(string team)
    {
        guild = team;
        await Call("sendGuildApplication", new() { ["guildId"] = team });
        var isFirst = true;
        var latest = default(Stamp);
        var isListening = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        var query = new Query("UserChat").Where("channel", team).OrderBy("updatedAt", isDescending: true) with { Limit = 50 };
        Do(() => client.Listen(query, messages =>
        {
            foreach (var message in messages.TakeWhile(message => message.Fields.Stamp("createdAt") > latest && !isFirst))
                Delays.Add(Stopwatch.GetElapsedTime(long.Parse(message.Fields.Text("message"), CultureInfo.InvariantCulture)).TotalMilliseconds);
            if (messages.Count > 0) latest = messages[0].Fields.Stamp("createdAt")!.Value;
            isFirst = false;
            isListening.TrySetResult();
        }));
        await isListening.Task;
    }

    public Task Say() => Ask("add", new()
    {
        ["collection"] = "UserChat",
        ["fields"] = new Fields
        {
            ["channel"] = guild, ["typeChat"] = "normal", ["message"] = Stopwatch.GetTimestamp().ToString(CultureInfo.InvariantCulture),
        },
    });

    public void Dispose() => client.Dispose();

    public async Task<Fields> Call(string name, Fields arguments) =>
        (Fields)(await Ask("call", new() { ["name"] = name, ["arguments"] = arguments }))!;

    public Task<object?> Ask(string what, Fields message)
    {
        var answer = new TaskCompletionSource<object?>(TaskCreationOptions.RunContinuationsAsynchronously);
        Do(() => client.Ask(what, message, result =>
        {
            if (result.Error is { } error) answer.SetException(new Refusal(error));
            else answer.SetResult(result.Value);
        }));
        return answer.Task;
    }

    /// <summary>The client knows nothing of threads.</summary>
    void Do(Action action)
    {
        lock (key) action();
    }
}
