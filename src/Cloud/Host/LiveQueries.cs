using System.Diagnostics;
using System.Text;

namespace Trillium.Cloud;

/// <summary>The live queries of all clients. Notifies subscribers after each commit, whichever process has made it.</summary>
sealed class LiveQueries(CloudSettings settings, Action<Session, Fields> send, Action<string> log)
{
    const int MaxPerSession = 30;
    /// <summary>For all queries together. Beyond it, queries read all their documents at each refresh.</summary>
    const int MaxCachedDocuments = 10_000;

    /// <summary>Comparisons between changes and queries above which matching is throttled. Two thousand players cause far fewer.</summary>
    const int ThrottleThreshold = 200_000;

    readonly Dictionary<string, LiveQuery> queries = [];
    readonly HashSet<Session> subscribers = [];
    /// <summary>Subscriptions that have to be started or refreshed, with their serialized queries.</summary>
    readonly Dictionary<(Session Session, long Id), byte[]> pending = [];
    readonly HashSet<LiveQuery> outdated = [];
    long lastVersion, lastId, matchedAt;
    TimeSpan matchTime;

    public bool HasPendingUpdates => pending.Count + outdated.Count > 0;

    /// <summary>Whether changes may be waiting because requests come first.</summary>
    public bool IsThrottled { get; private set; }

    public void SkipEarlierChanges(Store store) => lastVersion = store.GetLatestVersion();

    public void Subscribe(Session session, long id, byte[] serializedQuery) => pending[(session, id)] = serializedQuery;

    public void Unsubscribe(Session session, long id)
    {
        pending.Remove((session, id));
        if (!session.Subscriptions.Remove(id, out var subscription)) return;
        Release(session, subscription.LiveQuery);
        if (session.Subscriptions.Count == 0) subscribers.Remove(session);
    }

    public void RemoveSession(Session session)
    {
        foreach (var (_, id) in pending.Keys.Where(key => key.Session == session).ToList()) Unsubscribe(session, id);
        foreach (var id in session.Subscriptions.Keys.ToList()) Unsubscribe(session, id);
    }

    /// <summary>Evaluates the client's subscriptions again: signing in or changing teams changes what it may see.</summary>
    public void RefreshSubscriptions(Session session)
    {
        foreach (var (id, subscription) in session.Subscriptions) Subscribe(session, id, subscription.SerializedQuery);
    }

    /// <summary>Finds changes and notifies subscribers, for a limited time: requests are waiting.</summary>
    public void Update(Store store)
    {
        MatchChanges(store);
        for (var start = Stopwatch.GetTimestamp(); HasPendingUpdates && Stopwatch.GetElapsedTime(start) < FairScheduler.MaxBatchTime;)
        {
            if (pending.Count > 0)
            {
                var (key, serializedQuery) = pending.MinBy(one => one.Key.Session.Usage);
                RunForSession(store, key.Session, () => StartSubscription(store, key.Session, key.Id, serializedQuery));
                pending.Remove(key);
            }
            if (outdated.Count > 0)
            {
                var (liveQuery, subscriber) = outdated
                    .Select(liveQuery => (Live: liveQuery, First: liveQuery.Subscribers.MinBy(one => one.Usage)!))
                    .MinBy(one => one.First.Usage);
                RunForSession(store, subscriber, () =>
                {
                    Refresh(store, liveQuery);
                    LimitCache(liveQuery);
                });
                outdated.Remove(liveQuery);
            }
        }
    }

    void MatchChanges(Store store)
    {
        // With very many queries this takes long. Spend at most a tenth of the time on it, and the rest on requests.
        IsThrottled = Stopwatch.GetElapsedTime(matchedAt) < 9 * matchTime;
        if (IsThrottled) return;
        var start = Stopwatch.GetTimestamp();
        var changes = store.FindChangesSince(lastVersion);
        if (changes.Count == 0) return;
        lastVersion = changes[^1].Version;
        // A user's document names the team, and the account knows the devices.
        var changed = changes.Where(change => change.Path.Collection is Collections.User or Collections.Account).Select(change => change.Id)
            .ToHashSet();
        foreach (var session in subscribers)
            if (changed.Contains(session.UserId)) RefreshSubscriptions(session);
        foreach (var liveQuery in queries.Values)
            if (!outdated.Contains(liveQuery) && changes.Exists(liveQuery.IsAffectedBy)) outdated.Add(liveQuery);
        var isSlow = (long)changes.Count * queries.Count > ThrottleThreshold;
        (matchedAt, matchTime) = (Stopwatch.GetTimestamp(), isSlow ? Stopwatch.GetElapsedTime(start) : TimeSpan.Zero);
    }

    /// <summary>Logs an exception and goes on, because other subscribers are waiting. Throws only if the database connection was lost.</summary>
    void RunForSession(Store store, Session session, Action work)
    {
        var start = Stopwatch.GetTimestamp();
        try
        {
            work();
        }
        catch (Exception error) when (store.IsConnected)
        {
            log($"Unexpected error in a live query: {error}");
        }
        session.AddUsageSince(start);
    }

    void Refresh(Store store, LiveQuery liveQuery)
    {
        if (liveQuery.Refresh(store) is not { } changes) return;
        foreach (var subscriber in liveQuery.Subscribers)
            if (CanStillSee(store, subscriber, liveQuery)) send(subscriber, changes);
    }

    /// <summary>False if the client has just lost the right to see the query, for example by leaving a team, and its subscription is still to be
    /// refreshed.</summary>
    bool CanStillSee(Store store, Session session, LiveQuery liveQuery) => session.Subscriptions.Any(one => one.Value.LiveQuery == liveQuery
        && (!pending.ContainsKey((session, one.Key)) || FindVisibleQuery(store, session, one.Value.SerializedQuery) == liveQuery.Key));

    void LimitCache(LiveQuery liveQuery)
    {
        if (queries.Values.Sum(one => one.CachedCount) > MaxCachedDocuments) liveQuery.ClearCache();
    }

    /// <summary>Sends all documents that the client may see of a query. From then on it receives changes.</summary>
    void StartSubscription(Store store, Session session, long id, byte[] serializedQuery)
    {
        var previous = session.Subscriptions.GetValueOrDefault(id);
        if (previous is null && session.Subscriptions.Count >= MaxPerSession) return;
        var liveQuery = FindOrCreate(store, session, serializedQuery, previous?.LiveQuery);
        if (previous is not null && previous.LiveQuery == liveQuery) return;
        session.Subscriptions[id] = new(serializedQuery, liveQuery);
        subscribers.Add(session);
        Release(session, previous?.LiveQuery);
        liveQuery?.Subscribers.Add(session);
        send(session, liveQuery?.CreateSnapshot(id) ?? new() { ["listener"] = id, ["documents"] = new List<object?>() });
        if (liveQuery is not null) LimitCache(liveQuery);
    }

    /// <summary>Returns the live query, refreshed unless it is the previous one. Null if the client may see nothing.</summary>
    LiveQuery? FindOrCreate(Store store, Session session, byte[] serializedQuery, LiveQuery? previous)
    {
        try
        {
            if (FindVisibleQuery(store, session, serializedQuery) is not { } key) return null;
            // Parse the query from the key, so that it keeps nothing else of the client's message in memory.
            var liveQuery = queries.GetValueOrDefault(key) ?? new(++lastId, key, WireFormat.ReadQuery(FieldsJson.Deserialize(key)));
            if (liveQuery == previous) return liveQuery;
            Refresh(store, liveQuery);
            queries.TryAdd(key, liveQuery);
            return liveQuery;
        }
        catch (Exception error) when (store.IsConnected)
        {
            if (error is not RequestRejectedException) log($"Unexpected error in a live query: {error}");
            return null;
        }
    }

    /// <summary>Returns the part of a query that the client may see, as the key of its live query. Null if there is none.</summary>
    string? FindVisibleQuery(Store store, Session session, byte[] serializedQuery)
    {
        try
        {
            var caller = session.CreateCaller(session.UserId, store, settings);
            return Accounts.IsKnownDevice(store, caller.Id, caller.DeviceKey)
                && DocumentOperations.RestrictQuery(caller, serializedQuery, isLive: true) is { } query
                ? Encoding.UTF8.GetString(FieldsJson.Serialize(WireFormat.Write(query))) : null;
        }
        catch (RequestRejectedException)
        {
            return null;
        }
    }

    /// <summary>Removes the client from a live query, unless another of its subscriptions uses the same one. Removes the live query after its last
    /// client.</summary>
    void Release(Session session, LiveQuery? liveQuery)
    {
        if (liveQuery is null || session.Subscriptions.Values.Any(subscription => subscription.LiveQuery == liveQuery)) return;
        liveQuery.Subscribers.Remove(session);
        if (liveQuery.Subscribers.Count > 0) return;
        queries.Remove(liveQuery.Key);
        outdated.Remove(liveQuery);
    }
}
