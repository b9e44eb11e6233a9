using System.Diagnostics;
using System.Text;

namespace Trillium.Cloud;

/// <summary>The live queries of all clients. Subscribers are told when a result changes.</summary>
sealed class LiveQueries(CloudSettings settings, Action<Session, Fields> send, Action<string> log)
{
    /// <summary>The game uses three: for its team, the team's chat and the player's mails.</summary>
    const int MaxSubscriptionsPerSession = 5;
    /// <summary>In characters, for all queries together. Queries beyond this limit parse all their documents again at each refresh.</summary>
    const int MaxCachedLength = 5_000_000;

    readonly Dictionary<string, LiveQuery> queries = [];
    readonly HashSet<Session> subscribers = [];
    /// <summary>Subscriptions that have to be started or refreshed, with their serialized queries.</summary>
    readonly Dictionary<(Session Session, long Id), byte[]> pendingSubscriptions = [];
    readonly HashSet<LiveQuery> outdatedQueries = [];
    /// <summary>Changes that have not been compared with the live queries.</summary>
    readonly Queue<Document> pendingChanges = [];
    long lastFoundVersion, lastLiveQueryId, matchedAt;
    /// <summary>How long the last comparison took.</summary>
    TimeSpan matchDuration;

    public bool HasPendingUpdates => pendingSubscriptions.Count + outdatedQueries.Count > 0;

    /// <summary>Whether changes are waiting, to leave time for requests.</summary>
    public bool IsThrottled { get; private set; }

    public void SkipEarlierChanges(Store store) => lastFoundVersion = store.GetLatestVersion();

    public void Subscribe(Session session, long id, byte[] serializedQuery) => pendingSubscriptions[(session, id)] = serializedQuery;

    public void Unsubscribe(Session session, long id)
    {
        pendingSubscriptions.Remove((session, id));
        if (!session.Subscriptions.Remove(id, out var subscription)) return;
        Release(session, subscription.LiveQuery);
        if (session.Subscriptions.Count == 0) subscribers.Remove(session);
    }

    public void RemoveSession(Session session)
    {
        foreach (var (_, id) in pendingSubscriptions.Keys.Where(key => key.Session == session).ToList()) Unsubscribe(session, id);
        foreach (var id in session.Subscriptions.Keys.ToList()) Unsubscribe(session, id);
    }

    /// <summary>Schedules a new evaluation of a client's subscriptions, after a change of the client's rights.</summary>
    public void RefreshSubscriptions(Session session)
    {
        foreach (var (id, subscription) in session.Subscriptions) Subscribe(session, id, subscription.SerializedQuery);
    }

    /// <summary>Finds changes and notifies subscribers, for a limited time, because requests may be waiting.</summary>
    public void Update(Store store)
    {
        MatchChanges(store);
        for (var start = Stopwatch.GetTimestamp(); HasPendingUpdates && Stopwatch.GetElapsedTime(start) < FairScheduler.MaxBatchTime;)
        {
            if (pendingSubscriptions.Count > 0)
            {
                var (key, serializedQuery) = pendingSubscriptions.MinBy(candidate => candidate.Key.Session.Usage);
                RunForSession(store, key.Session, () => StartSubscription(store, key.Session, key.Id, serializedQuery));
                pendingSubscriptions.Remove(key);
            }
            if (outdatedQueries.Count > 0)
            {
                var (liveQuery, subscriber) = outdatedQueries
                    .Select(liveQuery => (LiveQuery: liveQuery, Subscriber: liveQuery.Subscribers.MinBy(candidate => candidate.Usage)!))
                    .MinBy(candidate => candidate.Subscriber.Usage);
                RunForSession(store, subscriber, () =>
                {
                    Refresh(store, liveQuery);
                    LimitCache(liveQuery);
                });
                outdatedQueries.Remove(liveQuery);
            }
        }
    }

    void MatchChanges(Store store)
    {
        // If changes are left after the maximum time, leave three times as long for requests.
        if (IsThrottled && Stopwatch.GetElapsedTime(matchedAt) < 3 * matchDuration) return;
        if (pendingChanges.Count == 0) FindChanges(store);
        var start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start) < FairScheduler.MaxBatchTime && pendingChanges.TryDequeue(out var change))
            foreach (var liveQuery in queries.Values)
                if (!outdatedQueries.Contains(liveQuery) && liveQuery.IsAffectedBy(change)) outdatedQueries.Add(liveQuery);
        IsThrottled = pendingChanges.Count > 0;
        (matchedAt, matchDuration) = (Stopwatch.GetTimestamp(), Stopwatch.GetElapsedTime(start));
    }

    void FindChanges(Store store)
    {
        var changes = store.FindChangesSince(lastFoundVersion);
        if (changes.Count == 0) return;
        lastFoundVersion = changes[^1].Version;
        // These documents determine what a user may see: they contain the team and the known devices.
        var changedUserIds = changes.Where(change => change.Path.Collection is Collections.User or Collections.Account).Select(change => change.Id)
            .ToHashSet();
        foreach (var session in subscribers)
            if (changedUserIds.Contains(session.UserId)) RefreshSubscriptions(session);
        foreach (var change in changes) pendingChanges.Enqueue(change);
    }

    /// <summary>Runs work for one client and adds the time to the client's usage. Throws only if the database connection was lost.</summary>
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

    /// <summary>Whether the client may still see the result. The user may have just left a team, for example.</summary>
    bool CanStillSee(Store store, Session session, LiveQuery liveQuery) => session.Subscriptions.Any(pair => pair.Value.LiveQuery == liveQuery
        && (!pendingSubscriptions.ContainsKey((session, pair.Key)) || FindLiveQueryKey(store, session, pair.Value.SerializedQuery) == liveQuery.Key));

    void LimitCache(LiveQuery liveQuery)
    {
        if (queries.Values.Sum(query => query.CachedLength) > MaxCachedLength) liveQuery.ClearCache();
    }

    /// <summary>Starts a subscription, or adapts it to changed rights of the client.</summary>
    void StartSubscription(Store store, Session session, long id, byte[] serializedQuery)
    {
        var previous = session.Subscriptions.GetValueOrDefault(id);
        if (previous is null && session.Subscriptions.Count >= MaxSubscriptionsPerSession) return;
        var (liveQuery, hasFailed) = (default(LiveQuery), false);
        try
        {
            liveQuery = FindOrCreate(store, session, serializedQuery, previous?.LiveQuery);
        }
        catch (Exception error) when (store.IsConnected)
        {
            if (error is not RequestRejectedException) log($"Unexpected error in a live query: {error}");
            hasFailed = true;
        }
        if (previous is not null && previous.LiveQuery == liveQuery) return;
        session.Subscriptions[id] = new(serializedQuery, liveQuery);
        subscribers.Add(session);
        Release(session, previous?.LiveQuery);
        // Do not send an empty result after an error: the client would replace the documents that it has.
        if (hasFailed) return;
        liveQuery?.Subscribers.Add(session);
        send(session, liveQuery?.CreateSnapshot(id) ?? new() { ["listener"] = id, ["documents"] = new List<object?>() });
        if (liveQuery is not null) LimitCache(liveQuery);
    }

    /// <summary>Returns the live query for the documents that the client may see; null if there is none. Refreshes the live query unless it is the
    /// <paramref name="previous"/> one.</summary>
    LiveQuery? FindOrCreate(Store store, Session session, byte[] serializedQuery, LiveQuery? previous)
    {
        if (FindLiveQueryKey(store, session, serializedQuery) is not { } key) return null;
        // Parse the query from the key, so that the live query keeps nothing else of the client's message in memory.
        var liveQuery = queries.GetValueOrDefault(key) ?? new(++lastLiveQueryId, key, WireFormat.ReadQuery(FieldsJson.Deserialize(key)));
        if (liveQuery == previous) return liveQuery;
        Refresh(store, liveQuery);
        queries.TryAdd(key, liveQuery);
        return liveQuery;
    }

    /// <summary>Returns the key of the live query that all clients with the same query and rights share. Null if the query is not allowed.</summary>
    string? FindLiveQueryKey(Store store, Session session, byte[] serializedQuery)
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

    /// <summary>Removes a client from a live query that it no longer uses, and the live query after its last client.</summary>
    void Release(Session session, LiveQuery? liveQuery)
    {
        if (liveQuery is null || session.Subscriptions.Values.Any(subscription => subscription.LiveQuery == liveQuery)) return;
        liveQuery.Subscribers.Remove(session);
        if (liveQuery.Subscribers.Count > 0) return;
        queries.Remove(liveQuery.Key);
        outdatedQueries.Remove(liveQuery);
    }
}
