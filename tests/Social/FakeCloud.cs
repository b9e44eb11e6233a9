using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A cloud of a few documents, whose answers can be held back or fail.</summary>
sealed class FakeCloud : ICloud, IAccounts, IDocuments, IFunctions
{
    readonly List<(Query Query, Action<IReadOnlyList<Document>> Changed)> listeners = [];
    int lastId;

    public SortedDictionary<string, Fields> Stored { get; } = new(StringComparer.Ordinal);

    /// <summary>What the functions answer; null is a refusal.</summary>
    public Dictionary<string, Func<Fields, Fields?>> Answers { get; } = new()
    {
        ["generateAccessToken"] = arguments => new() { ["accessToken"] = arguments.Text("uid") },
    };

    /// <summary>All that was asked, in its order.</summary>
    public List<string> Asked { get; } = [];

    /// <summary>For requests that contain this text the line is cut.</summary>
    public string Broken { get; set; } = "-";

    /// <summary>Nobody answers, and the game knows it.</summary>
    public bool IsCut { get; set; }

    /// <summary>Answers that wait.</summary>
    public List<Action> Held { get; } = [];

    /// <summary>Answers wait until this is false again.</summary>
    public bool IsSlow
    {
        get;
        set
        {
            field = value;
            if (value) return;
            Held.ForEach(Game.Current.Post);
            Held.Clear();
        }
    }

    public CloudUser? User { get; private set; }
    public IAccounts Accounts => this;
    public IDocuments Documents => this;
    public IFunctions Functions => this;

    public void Connect(Action<bool> connected)
    {
        Asked.Add("connect");
        var isThere = !IsCut && !"connect".Contains(Broken);
        Game.Current.Post(() => connected(isThere));
    }

    public void SignInAnonymously(Action<Answer<CloudUser>> answer) => SignIn("nobody", answer);
    public void SignIn(string accessToken, Action<Answer<CloudUser>> answer) =>
        Reply($"sign in {accessToken}", answer, () => User = new(accessToken, "", "", []));
    public void SignIn(Credential credential, Action<Answer<CloudUser>> answer) =>
        Reply($"sign in {credential.Token}", answer, () => User = new("p" + credential.Token, "", "", [Person(credential)]));
    public void Link(Credential credential, Action<Answer<CloudUser>> answer) =>
        Reply($"link {credential.Token}", answer, () => User = User! with { Providers = [Person(credential)] });
    public void Rename(string displayName, Action<Answer<CloudUser>> answer) =>
        Reply($"rename {displayName}", answer, () => User = User! with { DisplayName = displayName });
    public void IdToken(Action<Answer<string>> answer) => Reply("id token", answer, () => "token");
    public void SignOut() => User = null;

    public void Read(string path, Action<Answer<Document>> answer) => Reply($"read {path}", answer, () => Look(path));
    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> answer) =>
        Reply($"find {query.Collection}", answer, () => new Answer<IReadOnlyList<Document>>(Look(query), null));
    public void Add(string collection, Fields data, Action<Answer<string>> answer) => Change($"{collection}/{++lastId:000}", data, answer);
    public void Merge(string path, Fields data, Action<Answer<string>> answer) => Change(path, data, answer);

    public void Delete(string path, Action<Answer<string>> answer) => Reply($"delete {path}", answer, () =>
    {
        var wasThere = Stored.Remove(path);
        Tell();
        return wasThere ? path : Answer<string>.Failed("not there");
    });

    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> answer) => Reply($"transact {path}", answer, () =>
    {
        if (change(Look(path)) is { } data) Write(path, data);
        return Look(path);
    });

    public IDisposable Listen(Query query, Action<IReadOnlyList<Document>> changed)
    {
        var listener = (query, changed);
        listeners.Add(listener);
        Game.Current.Post(Tell);
        return new Stop(() => listeners.Remove(listener));
    }

    public void Call(string name, Fields arguments, Action<Answer<Fields>> answer) => Reply($"call {name}", answer,
        () => Answers.GetValueOrDefault(name, _ => [])(arguments) is { } result ? result : Answer<Fields>.Failed("refused"));

    void Change(string path, Fields data, Action<Answer<string>> answer) => Reply($"write {path}", answer, () =>
    {
        Write(path, data);
        Tell();
        return path[(path.LastIndexOf('/') + 1)..];
    });

    void Write(string path, Fields data)
    {
        var document = Stored.GetValueOrDefault(path) ?? (Stored[path] = []);
        foreach (var (name, value) in data)
        {
            if (value is Marker.Delete) document.Remove(name);
            else document[name] = value is Marker.Now ? Stamp.Of(Game.Current.Time.GetUtcNow()) : value;
        }
    }

    void Reply<T>(string request, Action<Answer<T>> answer, Func<Answer<T>> result)
    {
        Asked.Add(request);
        var isBroken = IsCut || request.Contains(Broken);
        Action told = () => answer(isBroken ? Answer<T>.Failed(CloudClient.Cut) : result());
        if (IsSlow) Held.Add(told);
        else Game.Current.Post(told);
    }

    void Tell()
    {
        foreach (var (query, changed) in listeners.ToList()) changed(Look(query));
    }

    Document Look(string path) => new(DocumentPath.Read(path), Stored.GetValueOrDefault(path)?.Copy());

    /// <summary>Knows the comparisons that are asked for here.</summary>
    List<Document> Look(Query query)
    {
        var found = from path in Stored.Keys
                    where path[..path.LastIndexOf('/')] == query.Collection
                    let document = Look(path)
                    where query.Conditions.All(condition => Holds(condition, document.Fields))
                    select document;
        if (query.Orders is [var by]) found = by.IsDescending ? found.OrderByDescending(Place) : found.OrderBy(Place);
        return [.. found.Take(query.Limit ?? int.MaxValue)];

        object? Place(Document document) => Comparable(document.Fields.Find(query.Orders[0].Field));
    }

    static bool Holds(Condition condition, Fields fields)
    {
        if (Comparable(fields.Find(condition.Field)) is not { } value) return false;
        var order = Comparer<object>.Default.Compare(value, Comparable(condition.Value));
        return condition.Comparison switch
        {
            Comparison.Equal => order == 0,
            Comparison.Greater => order > 0,
            Comparison.GreaterOrEqual => order >= 0,
            _ => throw new NotSupportedException(),
        };
    }

    static object? Comparable(object? value) => value is Stamp stamp ? stamp.Date : value;

    static LinkedProvider Person(Credential credential) => new(credential.ProviderId, credential.Token, "", "");

    sealed class Stop(Action stop) : IDisposable
    {
        public void Dispose() => stop();
    }
}
