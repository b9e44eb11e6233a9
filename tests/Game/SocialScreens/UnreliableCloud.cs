using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A cloud whose line breaks: at one request, or for as long as it is cut.</summary>
sealed class BreakingCloud(LocalCloud cloud) : ICloud, IAccounts, IDocuments, IFunctions
{
    /// <summary>How many requests still go through; below 0 for all.</summary>
    public int Left { get; set; } = -1;

    /// <summary>No request gets through, or no answer.</summary>
    public bool IsOffline { get; set; }

    /// <summary>Whether a request is done all the same, and only its answer lost.</summary>
    public bool LosesAnswer { get; set; }

    /// <summary>Nobody answers, not even that the line is cut.</summary>
    public bool IsSilent { get; set; }

    /// <summary>What happens then, beside that it is answered by a failure.</summary>
    public Action? Broken { get; set; }

    /// <summary>What happens elsewhere just before a document is changed by what it held, once.</summary>
    public Action? Forestalled { get; set; }

    public IAccounts Accounts => this;
    public IDocuments Documents => this;
    public IFunctions Functions => this;
    public CloudUser? User => cloud.User;
    public DateTimeOffset Now => cloud.Now;

    public void Connect(Action<bool> callback) => cloud.Connect(callback);
    public void SignInAnonymously(Action<Answer<CloudUser>> callback) => Ask(cloud.SignInAnonymously, callback);
    public void SignIn(string accessToken, Action<Answer<CloudUser>> callback) => Ask(told => cloud.SignIn(accessToken, told), callback);
    public void SignIn(Credential credential, Action<Answer<CloudUser>> callback) => Ask(told => cloud.SignIn(credential, told), callback);
    public void Link(Credential credential, Action<Answer<CloudUser>> callback) => Ask(told => cloud.Link(credential, told), callback);
    public void Rename(string displayName, Action<Answer<CloudUser>> callback) => Ask(told => cloud.Rename(displayName, told), callback);
    public void GetIdToken(Action<Answer<string>> callback) => Ask(cloud.GetIdToken, callback);
    public void SignOut() => cloud.SignOut();
    public void Read(string path, Action<Answer<Document>> callback) => Ask(told => cloud.Read(path, told), callback);
    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> callback) => Ask(told => cloud.Find(query, told), callback);
    public IDisposable Subscribe(Query query, Action<IReadOnlyList<Document>> onChanged) => cloud.Subscribe(query, onChanged);
    public void Add(string collection, Fields data, Action<Answer<string>> callback) => Ask(told => cloud.Add(collection, data, told), callback);
    public void Merge(string path, Fields data, Action<Answer<string>> callback) => Ask(told => cloud.Merge(path, data, told), callback);
    public void Delete(string path, Action<Answer<string>> callback) => Ask(told => cloud.Delete(path, told), callback);
    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> callback)
    {
        var other = Forestalled;
        Forestalled = null;
        other?.Invoke();
        Ask(told => cloud.Transact(path, change, told), callback);
    }
    public void Call(string name, Fields arguments, Action<Answer<Fields>> callback) => Ask(told => cloud.Call(name, arguments, told), callback);

    void Ask<T>(Action<Action<Answer<T>>> send, Action<Answer<T>> answer)
    {
        if (IsSilent) return;
        if (!IsOffline && Left-- != 0)
        {
            send(answer);
            return;
        }
        Broken?.Invoke();
        if (LosesAnswer) send(_ => answer(Answer<T>.Failed(CloudClient.Unreachable)));
        else Game.Current.Post(() => answer(Answer<T>.Failed(CloudClient.Unreachable)));
    }
}
