using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>An in-memory cloud whose answers can be delayed or fail.</summary>
sealed class FakeCloud : ICloud, IAccounts, IDocuments, IFunctions
{
    readonly List<(Query Query, Action<IReadOnlyList<Document>> Changed)> subscriptions = [];
    int lastId;

    /// <summary>The stored documents, by path.</summary>
    public SortedDictionary<string, Fields> Stored { get; } = new(StringComparer.Ordinal);

    /// <summary>The answers to calls of cloud functions, by the function's name. An answer of null rejects the call.</summary>
    public Dictionary<string, Func<Fields, Fields?>> Answers { get; } = new()
    {
        ["generateAccessToken"] = arguments => new() { ["accessToken"] = arguments.GetString("uid") },
    };

    /// <summary>The error of rejected calls.</summary>
    public string Rejection { get; set; } = "refused";

    /// <summary>Requests so far, such as "read User/anna". Subscriptions are left out.</summary>
    public List<string> Requests { get; } = [];

    /// <summary>Requests that contain this text fail, as if the connection were lost. The default, "-", occurs in none of them.</summary>
    public string FailingRequest { get; set; } = "-";

    /// <summary>Whether all requests fail, because the cloud cannot be reached.</summary>
    public bool IsOffline { get; set; }

    /// <summary>Answers that are held back while <see cref="HoldsAnswers"/> is true. Each request is executed only when its answer is sent.</summary>
    public List<Action> HeldAnswers { get; } = [];

    /// <summary>Whether answers are held back. Setting it to false sends them.</summary>
    public bool HoldsAnswers
    {
        get;
        set
        {
            field = value;
            if (value) return;
            HeldAnswers.ForEach(Game.Current.Post);
            HeldAnswers.Clear();
        }
    }

    public string Id { get; set; } = "";
    public CloudUser? User { get; private set; }
    public IAccounts Accounts => this;
    public IDocuments Documents => this;
    public IFunctions Functions => this;

    public void Connect(Action<bool> callback)
    {
        Requests.Add("connect");
        var isReachable = !IsOffline && !"connect".Contains(FailingRequest);
        Game.Current.Post(() => callback(isReachable));
    }

    public void SignInAnonymously(Action<Answer<CloudUser>> callback) => SignIn("nobody", callback);
    public void SignIn(string accessToken, Action<Answer<CloudUser>> callback) =>
        HandleRequest($"sign in {accessToken}", callback, () => User = new(accessToken, "", "", []));
    public void SignIn(Credential credential, Action<Answer<CloudUser>> callback) =>
        HandleRequest($"sign in {credential.Token}", callback, () => User = new("p" + credential.Token, "", "", [CreateProvider(credential)]));
    public void Link(Credential credential, Action<Answer<CloudUser>> callback) =>
        HandleRequest($"link {credential.Token}", callback, () => User = User! with { Providers = [CreateProvider(credential)] });
    public Fields CreateProof(Credential credential) => [];
    public void GetIdToken(Action<Answer<string>> callback) => HandleRequest("id token", callback, () => "token");
    public void SignOut() => User = null;

    public void Read(string path, Action<Answer<Document>> callback) => HandleRequest($"read {path}", callback, () => ReadDocument(path));
    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> callback) =>
        HandleRequest($"find {query.Collection}", callback, () => new Answer<IReadOnlyList<Document>>(FindDocuments(query), null));
    public void Add(string collection, Fields data, Action<Answer<string>> callback) => StoreDocument($"{collection}/{++lastId:000}", data, callback);
    public void Merge(string path, Fields data, Action<Answer<string>> callback) => StoreDocument(path, data, callback);

    public void Delete(string path, Action<Answer<string>> callback) => HandleRequest($"delete {path}", callback, () =>
    {
        var existed = Stored.Remove(path);
        NotifySubscribers();
        return existed ? path : Answer<string>.Failed("not there");
    });

    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> callback) =>
        HandleRequest($"transact {path}", callback, () =>
        {
            if (change(ReadDocument(path)) is { } data) MergeFields(path, data);
            return ReadDocument(path);
        });

    public IDisposable Subscribe(Query query, Action<IReadOnlyList<Document>> onChanged)
    {
        var subscription = (query, onChanged);
        subscriptions.Add(subscription);
        Game.Current.Post(NotifySubscribers);
        return new Subscription(() => subscriptions.Remove(subscription));
    }

    public void Call(string name, Fields arguments, Action<Answer<Fields>> callback) => HandleRequest($"call {name}", callback,
        () => Answers.GetValueOrDefault(name, _ => [])(arguments) is { } result ? result : Answer<Fields>.Failed(Rejection));

    void StoreDocument(string path, Fields data, Action<Answer<string>> callback) => HandleRequest($"write {path}", callback, () =>
    {
        MergeFields(path, data);
        NotifySubscribers();
        return path[(path.LastIndexOf('/') + 1)..];
    });

    void MergeFields(string path, Fields data)
    {
        var document = Stored.GetValueOrDefault(path) ?? (Stored[path] = []);
        foreach (var (name, value) in data)
        {
            if (value is Marker.Delete) document.Remove(name);
            else document[name] = value is Marker.Now ? Timestamp.From(Game.Current.Time.GetUtcNow()) : value;
        }
    }

    void HandleRequest<T>(string request, Action<Answer<T>> callback, Func<Answer<T>> execute)
    {
        Requests.Add(request);
        var fails = IsOffline || request.Contains(FailingRequest);
        Action send = () => callback(fails ? Answer<T>.Failed(CloudClient.Unreachable) : execute());
        if (HoldsAnswers) HeldAnswers.Add(send);
        else Game.Current.Post(send);
    }

    void NotifySubscribers()
    {
        foreach (var (query, changed) in subscriptions.ToList()) changed(FindDocuments(query));
    }

    Document ReadDocument(string path) => new(DocumentPath.Parse(path), Stored.GetValueOrDefault(path)?.Copy());

    /// <summary>Supports only the comparisons that the tests need.</summary>
    List<Document> FindDocuments(Query query)
    {
        var found = from path in Stored.Keys
                    where path[..path.LastIndexOf('/')] == query.Collection
                    let document = ReadDocument(path)
                    where query.Conditions.All(condition => Matches(condition, document.Fields))
                    select document;
        if (query.Orders is [var order]) found = order.IsDescending ? found.OrderByDescending(GetSortValue) : found.OrderBy(GetSortValue);
        return [.. found.Take(query.Limit ?? int.MaxValue)];

        object? GetSortValue(Document document) => ToComparable(document.Fields.Find(query.Orders[0].Field));
    }

    static bool Matches(Condition condition, Fields fields)
    {
        if (ToComparable(fields.Find(condition.Field)) is not { } value) return false;
        var comparisonResult = Comparer<object>.Default.Compare(value, ToComparable(condition.Value));
        return condition.Comparison switch
        {
            Comparison.Equal => comparisonResult == 0,
            Comparison.Greater => comparisonResult > 0,
            Comparison.GreaterOrEqual => comparisonResult >= 0,
            _ => throw new NotSupportedException(),
        };
    }

    static object? ToComparable(object? value) => value is Timestamp stamp ? stamp.Time : value;

    static LinkedProvider CreateProvider(Credential credential) => new(credential.ProviderId, credential.Token, "", "");

    sealed class Subscription(Action onDisposed) : IDisposable
    {
        public void Dispose() => onDisposed();
    }
}
