using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>A cloud at the other end of a line, wherever that leads.</summary>
public abstract class ClientCloud : ICloud, IAccounts, IDocuments, IFunctions, IDisposable
{
    CloudClient client = null!;

    /// <summary>How far the cloud's clock is ahead of the device's.</summary>
    TimeSpan ahead;

    public IAccounts Accounts => this;
    public IDocuments Documents => this;
    public IFunctions Functions => this;

    public CloudUser? User => client.User;
    public bool IsCut => client.IsCut;
    public DateTimeOffset Now => Game.Current.Time.GetUtcNow() + ahead;
    public bool IsOlder => client.IsOlder;

    public void Connect(Action<bool> connected) => client.Connect(connected);

    public void SignInAnonymously(Action<Answer<CloudUser>> answer) => client.SignIn("enterAnonymously", [], answer);
    public void SignIn(string accessToken, Action<Answer<CloudUser>> answer) => client.SignIn("enter", new() { ["token"] = accessToken }, answer);
    public void SignIn(Credential credential, Action<Answer<CloudUser>> answer) => client.SignIn(credential, isLink: false, answer);
    public void Link(Credential credential, Action<Answer<CloudUser>> answer) => client.SignIn(credential, isLink: true, answer);
    public void Rename(string displayName, Action<Answer<CloudUser>> answer) => client.SignIn("rename", new() { ["name"] = displayName }, answer);
    public void IdToken(Action<Answer<string>> answer) => Ask("idToken", [], value => (string)value!, answer);
    public void SignOut() => client.SignOut();

    public void Read(string path, Action<Answer<Document>> answer) => Ask("read", new() { ["path"] = path }, ReadDocument, answer);

    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> answer) =>
        Ask("find", new() { ["query"] = Wire.Write(query) }, value => (IReadOnlyList<Document>)Wire.ReadDocuments((List<object?>)value!), answer);

    public IDisposable Listen(Query query, Action<IReadOnlyList<Document>> changed) => client.Listen(query, changed);

    public void Add(string collection, Fields data, Action<Answer<string>> answer) =>
        Ask("add", new() { ["collection"] = collection, ["fields"] = data.Copy() }, value => ReadDocument(value).Id, answer);

    public void Merge(string path, Fields data, Action<Answer<string>> answer) =>
        Ask("merge", new() { ["path"] = path, ["fields"] = data.Copy() }, value => ReadDocument(value).Id, answer);

    public void Delete(string path, Action<Answer<string>> answer) => Ask("delete", new() { ["path"] = path }, value => (string)value!, answer);

    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> answer) => Read(path, before =>
    {
        if (!before.Succeeded || change(before.Value) is not { } fields)
        {
            answer(before);
            return;
        }
        var request = new Fields { ["path"] = path, ["fields"] = fields.Copy(), ["version"] = before.Value.Version };
        client.Ask("merge", request, written =>
        {
            if (written is { Error: null, Value: null }) Transact(path, change, answer);
            else answer(written.Error is { } error ? Answer<Document>.Failed(error) : ReadDocument(written.Value));
        });
    });

    public void Call(string name, Fields arguments, Action<Answer<Fields>> answer) =>
        Ask("call", new() { ["name"] = name, ["arguments"] = arguments.Copy() }, value => (Fields)value!, answer);

    public virtual void Dispose() => client.Dispose();

    /// <summary>Opens the line at the first request.</summary>
    protected void Use(Func<Action<Fields>, ILine> open, DeviceKey key, bool canBreak = false)
    {
        var time = Game.Current.Time;
        client = new(open, key, Game.Current.Post, canBreak);
        client.Greeted += now => ahead = now - time.GetUtcNow();
    }

    void Ask<T>(string what, Fields request, Func<object?, T> read, Action<Answer<T>> answer) =>
        client.Ask(what, request, result => answer(result.Error is { } error ? Answer<T>.Failed(error) : read(result.Value)));

    static Document ReadDocument(object? value) => Wire.ReadDocument((Fields)value!);
}
