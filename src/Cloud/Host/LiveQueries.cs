using System.Diagnostics;
using System.Text;

namespace Trillium.Cloud;

/// <summary>Who listens to what, over all lines. Devices are told after each commit, by whomever it was made.</summary>
sealed class LiveQueries(CloudSettings settings, Action<Session, Fields> tell, Action<string> log)
{
    const int MostOfOne = 30;
    /// <summary>So many documents are kept in memory for all; those of further queries are read anew each time.</summary>
    const int MostKept = 10_000;

    /// <summary>Far more questions than in a town of two thousand players, each held against one of the changes.</summary>
    const int Much = 200_000;

    readonly Dictionary<string, LiveQuery> all = [];
    readonly HashSet<Session> listeners = [];
    /// <summary>Who has not been told yet what is there, and what is new.</summary>
    readonly Dictionary<(Session Session, long Number), byte[]> beginning = [];
    readonly HashSet<LiveQuery> outdated = [];
    long lastSeen, last, lookedAt;
    TimeSpan lookTime;

    /// <summary>Whether somebody has still to be told something.</summary>
    public bool IsBehind => beginning.Count + outdated.Count > 0;

    /// <summary>Whether there may be news that waits until players have had their turn.</summary>
    public bool IsLate { get; private set; }

    /// <summary>What is there now is no news.</summary>
    public void Begin(Store store) => lastSeen = store.NewestVersion();

    public void Listen(Session session, long number, byte[] question) => beginning[(session, number)] = question;

    public void Stop(Session session, long number)
    {
        beginning.Remove((session, number));
        if (!session.Listenings.Remove(number, out var listening)) return;
        Drop(session, listening.Live);
        if (session.Listenings.Count == 0) listeners.Remove(session);
    }

    public void Leave(Session session)
    {
        foreach (var (_, number) in beginning.Keys.Where(key => key.Session == session).ToList()) Stop(session, number);
        foreach (var number in session.Listenings.Keys.ToList()) Stop(session, number);
    }

    /// <summary>Who signs in or changes teams sees other things from then on.</summary>
    public void Renew(Session session)
    {
        foreach (var (number, listening) in session.Listenings) Listen(session, number, listening.Asked);
    }

    /// <summary>Finds out what has changed, and tells as many of those who listen as others can wait for.</summary>
    public void Update(Store store)
    {
        Look(store);
        for (var start = Stopwatch.GetTimestamp(); IsBehind && Stopwatch.GetElapsedTime(start) < Turns.Longest;)
        {
            if (beginning.Count > 0)
            {
                var (key, question) = beginning.MinBy(one => one.Key.Session.Turn);
                Work(store, key.Session, () => Begin(store, key.Session, key.Number, question));
                beginning.Remove(key);
            }
            if (outdated.Count > 0)
            {
                var (live, listener) = outdated.Select(live => (Live: live, First: live.Listeners.MinBy(one => one.Turn)!))
                    .MinBy(one => one.First.Turn);
                Work(store, listener, () =>
                {
                    Refresh(store, live);
                    Spare(live);
                });
                outdated.Remove(live);
            }
        }
    }

    void Look(Store store)
    {
        // Where very much is listened to, finding out who wants to hear of what takes long. Most of the time is for what players ask.
        IsLate = Stopwatch.GetElapsedTime(lookedAt) < 9 * lookTime;
        if (IsLate) return;
        var start = Stopwatch.GetTimestamp();
        var changes = store.ChangesSince(lastSeen);
        if (changes.Count == 0) return;
        lastSeen = changes[^1].Version;
        var changed = changes.Where(change => change.Path.Collection == Collections.User).Select(change => change.Id).ToHashSet();
        foreach (var session in listeners)
            if (changed.Contains(session.UserId)) Renew(session);
        foreach (var live in all.Values)
            if (!outdated.Contains(live) && changes.Exists(live.Concerns)) outdated.Add(live);
        var isMuch = (long)changes.Count * all.Count > Much;
        (lookedAt, lookTime) = (Stopwatch.GetTimestamp(), isMuch ? Stopwatch.GetElapsedTime(start) : TimeSpan.Zero);
    }

    /// <summary>Whatever is wrong with one of them, those who come after it are waiting. Only for a lost database all wait.</summary>
    void Work(Store store, Session session, Action work)
    {
        var start = Stopwatch.GetTimestamp();
        try
        {
            work();
        }
        catch (Exception error) when (store.IsConnected)
        {
            log($"The cloud failed at a listener: {error}");
        }
        session.Charge(start);
    }

    void Refresh(Store store, LiveQuery live)
    {
        if (live.Refresh(store) is not { } news) return;
        foreach (var listener in live.Listeners) tell(listener, news);
    }

    void Spare(LiveQuery live)
    {
        if (all.Values.Sum(one => one.Kept) > MostKept) live.Forget();
    }

    /// <summary>Gives a device all that it may see of a query, and from then on what changes.</summary>
    void Begin(Store store, Session session, long number, byte[] asked)
    {
        var former = session.Listenings.GetValueOrDefault(number);
        if (former is null && session.Listenings.Count >= MostOfOne) return;
        var live = Find(store, session, asked, former?.Live);
        if (former is not null && former.Live == live) return;
        session.Listenings[number] = new(asked, live);
        listeners.Add(session);
        Drop(session, former?.Live);
        live?.Listeners.Add(session);
        tell(session, live?.Everything(number) ?? new() { ["listener"] = number, ["documents"] = new List<object?>() });
        if (live is not null) Spare(live);
    }

    /// <summary>Up to date, unless it is the former one. Null where this device may see nothing.</summary>
    LiveQuery? Find(Store store, Session session, byte[] asked, LiveQuery? former)
    {
        try
        {
            var caller = session.As(session.UserId, store, settings);
            if (!Accounts.MayReturn(store, caller.Id, caller.DeviceKey)
                || DocumentOperations.Narrow(caller, asked, isLive: true) is not { } query) return null;
            var key = Encoding.UTF8.GetString(FieldsJson.Write(Wire.Write(query)));
            // Read anew, it holds nothing but what it needs.
            var live = all.GetValueOrDefault(key) ?? new(++last, key, Wire.ReadQuery(FieldsJson.Read(key)));
            if (live == former) return live;
            Refresh(store, live);
            all.TryAdd(key, live);
            return live;
        }
        catch (Exception error) when (store.IsConnected)
        {
            if (error is not Refusal) log($"The cloud failed at a listener: {error}");
            return null;
        }
    }

    void Drop(Session session, LiveQuery? live)
    {
        if (live is null || session.Listenings.Values.Any(listening => listening.Live == live)) return;
        live.Listeners.Remove(session);
        if (live.Listeners.Count > 0) return;
        all.Remove(live.Key);
        outdated.Remove(live);
    }
}
