using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Base class for clouds that the game reaches through a <see cref="CloudClient"/>, in its own process or on a server.</summary>
public abstract class ClientCloud : ICloud, IAccounts, IDocuments, IFunctions, IDisposable
{
    CloudClient client = null!;

    /// <summary>The cloud's time, with the device's timestamp at the same moment. Null until the cloud has answered.</summary>
    (DateTimeOffset Date, long Timestamp)? cloudTime;

    public IAccounts Accounts => this;
    public IDocuments Documents => this;
    public IFunctions Functions => this;

    public string Id => client.CloudId;
    public virtual string Address => "";
    public CloudUser? User => client.User;
    public bool IsOffline => client.IsOffline;
    public virtual DateTimeOffset Now =>
        cloudTime is { } known ? known.Date + Game.Current.Time.GetElapsedTime(known.Timestamp) : Game.Current.Time.GetUtcNow();
    public bool IsServerOutdated => client.IsServerOutdated;

    public void Connect(Action<bool> callback) => client.Connect(callback);

    public void SignInAnonymously(Action<Answer<CloudUser>> callback) => client.RequestUser("enterAnonymously", [], callback);
    public void SignIn(string accessToken, Action<Answer<CloudUser>> callback) =>
        client.RequestUser("enter", new() { ["token"] = accessToken }, callback);
    public void SignIn(Credential credential, Action<Answer<CloudUser>> callback) => client.RequestUser("enterByProvider", [], callback, credential);
    public void Link(Credential credential, Action<Answer<CloudUser>> callback) => client.RequestUser("link", [], callback, credential);
    public Fields CreateProof(Credential credential) => client.CreateProof(credential);
    public void GetIdToken(Action<Answer<string>> callback) => SendRequest("idToken", [], value => (string)value!, callback);
    public void SignOut() => client.SignOut();

    public void Read(string path, Action<Answer<Document>> callback) => SendRequest("read", new() { ["path"] = path }, ReadDocument, callback);

    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> callback) =>
        SendRequest("find", new() { ["query"] = WireFormat.Write(query) }, value =>
            (IReadOnlyList<Document>)WireFormat.ReadDocuments((List<object?>)value!), callback);

    public IDisposable Subscribe(Query query, Action<IReadOnlyList<Document>> onChanged) => client.Subscribe(query, onChanged);

    public void Add(string collection, Fields data, Action<Answer<string>> callback) =>
        SendRequest("add", new() { ["collection"] = collection, ["fields"] = data.Copy() }, value => ReadDocument(value).Id, callback);

    public void Merge(string path, Fields data, Action<Answer<string>> callback) =>
        SendRequest("merge", new() { ["path"] = path, ["fields"] = data.Copy() }, value => ReadDocument(value).Id, callback);

    public void Delete(string path, Action<Answer<string>> callback) =>
        SendRequest("delete", new() { ["path"] = path }, value => (string)value!, callback);

    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> callback) => Read(path, answer =>
    {
        if (!answer.Succeeded || change(answer.Value) is not { } fields)
        {
            callback(answer);
            return;
        }
        var request = new Fields { ["path"] = path, ["fields"] = fields.Copy(), ["version"] = answer.Value.Version };
        client.SendRequest("merge", request, result =>
        {
            if (result is { Error: null, Value: null }) Transact(path, change, callback);
            else callback(result.Error is { } error ? Answer<Document>.Failed(error) : ReadDocument(result.Value));
        });
    });

    public void Call(string name, Fields arguments, Action<Answer<Fields>> callback) =>
        SendRequest("call", new() { ["name"] = name, ["arguments"] = arguments.Copy() }, value => (Fields)value!, callback);

    public virtual void Dispose() => client.Dispose();

    /// <summary>Derived classes call this in their constructors.</summary>
    protected void Initialize(Func<Action<Fields>, ICloudConnection> connect, DeviceKey key, bool canReconnect = false)
    {
        var clock = Game.Current.Time;
        client = new(connect, key, Game.Current.Post, canReconnect);
        client.ServerTimeReceived += serverTime => cloudTime = (serverTime, clock.GetTimestamp());
    }

    void SendRequest<T>(string operation, Fields request, Func<object?, T> read, Action<Answer<T>> callback) =>
        client.SendRequest(operation, request, result => callback(result.Error is { } error ? Answer<T>.Failed(error) : read(result.Value)));

    static Document ReadDocument(object? value) => WireFormat.ReadDocument((Fields)value!);
}
