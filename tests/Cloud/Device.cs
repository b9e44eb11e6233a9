using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A player's device. Most of its methods send a request to the cloud and wait for the answer.</summary>
public sealed class Device : IDisposable
{
    static readonly TimeSpan timeout = TimeSpan.FromSeconds(60);

    /// <summary>Runs the callbacks of the cloud's client on the thread of the test.</summary>
    readonly Game game;
    readonly ICloud cloud;

    public Device(Func<DeviceKey, ICloud> createClient, DeviceKey? key = null)
    {
        game = new();
        Key = key ?? new();
        cloud = createClient(Key);
    }

    public DeviceKey Key { get; }
    public ICloud Cloud => cloud;
    /// <summary>Id of the account that the device is signed in to. Empty if there is none.</summary>
    public string Id => cloud.Accounts.User?.Id ?? "";

    /// <summary>Signs in with the player's name as the device's id, and sets the name. On each device, each name has its own account.</summary>
    public Device SignInAs(string name)
    {
        SignIn(name);
        Merge($"User/{Id}", new() { ["displayName"] = name, ["firebaseUserId"] = Id, ["country"] = "SE" });
        return this;
    }

    public CloudUser SignIn(string accountOrDeviceId)
    {
        var token = Call("generateAccessToken", new() { ["uid"] = accountOrDeviceId }).GetString("accessToken");
        return Await<CloudUser>(callback => cloud.Accounts.SignIn(token, callback));
    }

    public Document Read(string path) => Await<Document>(callback => cloud.Documents.Read(path, callback));
    public List<string> FindIds(Query query) =>
        Await<IReadOnlyList<Document>>(callback => cloud.Documents.Find(query, callback)).Select(document => document.Id).ToList();
    public string Add(string collection, Fields fields) => Await<string>(callback => cloud.Documents.Add(collection, fields, callback));
    public void Merge(string path, Fields fields) => Await<string>(callback => cloud.Documents.Merge(path, fields, callback));
    public void Delete(string path) => Await<string>(callback => cloud.Documents.Delete(path, callback));
    public Fields Call(string name, Fields? arguments = null) => Await<Fields>(callback => cloud.Functions.Call(name, arguments ?? [], callback));

    /// <summary>Waits for the answer. Throws a <see cref="RequestRejectedException"/> if the request fails.</summary>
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
