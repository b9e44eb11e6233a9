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
    public bool IsCut { get; set; }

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

    public void Connect(Action<bool> connected) => cloud.Connect(connected);
    public void SignInAnonymously(Action<Answer<CloudUser>> answer) => Ask(cloud.SignInAnonymously, answer);
    public void SignIn(string accessToken, Action<Answer<CloudUser>> answer) => Ask(told => cloud.SignIn(accessToken, told), answer);
    public void SignIn(Credential credential, Action<Answer<CloudUser>> answer) => Ask(told => cloud.SignIn(credential, told), answer);
    public void Link(Credential credential, Action<Answer<CloudUser>> answer) => Ask(told => cloud.Link(credential, told), answer);
    public void Rename(string displayName, Action<Answer<CloudUser>> answer) => Ask(told => cloud.Rename(displayName, told), answer);
    public void IdToken(Action<Answer<string>> answer) => Ask(cloud.IdToken, answer);
    public void SignOut() => cloud.SignOut();
    public void Read(string path, Action<Answer<Document>> answer) => Ask(told => cloud.Read(path, told), answer);
    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> answer) => Ask(told => cloud.Find(query, told), answer);
    public IDisposable Listen(Query query, Action<IReadOnlyList<Document>> changed) => cloud.Listen(query, changed);
    public void Add(string collection, Fields data, Action<Answer<string>> answer) => Ask(told => cloud.Add(collection, data, told), answer);
    public void Merge(string path, Fields data, Action<Answer<string>> answer) => Ask(told => cloud.Merge(path, data, told), answer);
    public void Delete(string path, Action<Answer<string>> answer) => Ask(told => cloud.Delete(path, told), answer);
    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> answer)
    {
        var other = Forestalled;
        Forestalled = null;
        other?.Invoke();
        Ask(told => cloud.Transact(path, change, told), answer);
    }
    public void Call(string name, Fields arguments, Action<Answer<Fields>> answer) => Ask(told => cloud.Call(name, arguments, told), answer);

    void Ask<T>(Action<Action<Answer<T>>> send, Action<Answer<T>> answer)
    {
        if (IsSilent) return;
        if (!IsCut && Left-- != 0)
        {
            send(answer);
            return;
        }
        Broken?.Invoke();
        if (LosesAnswer) send(_ => answer(Answer<T>.Failed(CloudClient.Cut)));
        else Game.Current.Post(() => answer(Answer<T>.Failed(CloudClient.Cut)));
    }
}
