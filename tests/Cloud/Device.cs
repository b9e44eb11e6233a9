using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A player at a machine, who waits for each answer.</summary>
public sealed class Device : IDisposable
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(60);

    readonly Game game;
    readonly ICloud cloud;

    public Device(Func<DeviceKey, ICloud> open, DeviceKey? key = null)
    {
        game = new();
        Key = key ?? new();
        cloud = open(Key);
    }

    public DeviceKey Key { get; }
    public ICloud Cloud => cloud;
    public string Id => cloud.Accounts.User?.Id ?? "";

    /// <summary>A device whose player has signed in as a guest and has a name.</summary>
    public Device Named(string name)
    {
        SignIn(name);
        Merge($"User/{Id}", new() { ["displayName"] = name, ["firebaseUserId"] = Id, ["country"] = "SE" });
        return this;
    }

    public CloudUser SignIn(string uid)
    {
        var token = Call("generateAccessToken", new() { ["uid"] = uid }).Text("accessToken");
        return Get<CloudUser>(answer => cloud.Accounts.SignIn(token, answer));
    }

    public Document Read(string path) => Get<Document>(answer => cloud.Documents.Read(path, answer));
    public List<string> Find(Query query) =>
        Get<IReadOnlyList<Document>>(answer => cloud.Documents.Find(query, answer)).Select(document => document.Id).ToList();
    public string Add(string collection, Fields fields) => Get<string>(answer => cloud.Documents.Add(collection, fields, answer));
    public void Merge(string path, Fields fields) => Get<string>(answer => cloud.Documents.Merge(path, fields, answer));
    public void Delete(string path) => Get<string>(answer => cloud.Documents.Delete(path, answer));
    public Fields Call(string name, Fields? arguments = null) => Get<Fields>(answer => cloud.Functions.Call(name, arguments ?? [], answer));

    /// <summary>Throws a <see cref="Refusal"/> when the cloud refuses.</summary>
    public T Get<T>(Action<Action<Answer<T>>> ask)
    {
        Answer<T>? answer = null;
        ask(result => answer = result);
        Until(() => answer is not null);
        return answer!.Value.Succeeded ? answer.Value.Value : throw new Refusal(answer.Value.Error!);
    }

    public void Until(Func<bool> condition)
    {
        var start = TimeProvider.System.GetTimestamp();
        while (!condition())
        {
            if (TimeProvider.System.GetElapsedTime(start) > patience) throw new TimeoutException();
            game.Step(0);
            Thread.Yield();
        }
    }

    public void Dispose() => (cloud as IDisposable)?.Dispose();
}
