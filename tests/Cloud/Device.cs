using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A player's device. Its methods wait for the answer.</summary>
public sealed class Device : IDisposable
{
    static readonly TimeSpan timeout = TimeSpan.FromSeconds(60);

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

    /// <summary>Signs in as a guest and sets the player's name.</summary>
    public Device SignInAs(string name)
    {
        SignIn(name);
        Merge($"User/{Id}", new() { ["displayName"] = name, ["firebaseUserId"] = Id, ["country"] = "SE" });
        return this;
    }

    public CloudUser SignIn(string uid)
    {
        var token = Call("generateAccessToken", new() { ["uid"] = uid }).GetString("accessToken");
        return Await<CloudUser>(answer => cloud.Accounts.SignIn(token, answer));
    }

    public Document Read(string path) => Await<Document>(answer => cloud.Documents.Read(path, answer));
    public List<string> Find(Query query) =>
        Await<IReadOnlyList<Document>>(answer => cloud.Documents.Find(query, answer)).Select(document => document.Id).ToList();
    public string Add(string collection, Fields fields) => Await<string>(answer => cloud.Documents.Add(collection, fields, answer));
    public void Merge(string path, Fields fields) => Await<string>(answer => cloud.Documents.Merge(path, fields, answer));
    public void Delete(string path) => Await<string>(answer => cloud.Documents.Delete(path, answer));
    public Fields Call(string name, Fields? arguments = null) => Await<Fields>(answer => cloud.Functions.Call(name, arguments ?? [], answer));

    /// <summary>Waits for the answer. Throws a <see cref="RequestRejectedException"/> if the cloud rejects the request.</summary>
    public T Await<T>(Action<Action<Answer<T>>> request)
    {
        Answer<T>? answer = null;
        request(result => answer = result);
        WaitUntil(() => answer is not null);
        return answer!.Value.Succeeded ? answer.Value.Value : throw new RequestRejectedException(answer.Value.Error!);
    }

    public void WaitUntil(Func<bool> condition)
    {
        var start = TimeProvider.System.GetTimestamp();
        while (!condition())
        {
            if (TimeProvider.System.GetElapsedTime(start) > timeout) throw new TimeoutException();
            game.Step(0);
            Thread.Yield();
        }
    }

    public void Dispose() => (cloud as IDisposable)?.Dispose();
}
