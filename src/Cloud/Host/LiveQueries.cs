using System.Data.Common;
using System.Text;

namespace Trillium.Cloud;

/// <summary>Who listens to what, over all lines. Devices are told after each commit, by whomever it was made.</summary>
sealed class LiveQueries(CloudSettings settings, Action<Session, Fields> tell, Action<string> log)
{
    const int MostOfOne = 30;

    readonly Dictionary<string, LiveQuery> all = [];
    readonly HashSet<Session> listeners = [];
    readonly List<(Session Session, long Number, Query Query)> beginning = [];
    long lastSeen, last;

    /// <summary>What is there now is no news.</summary>
    public void Begin(Store store) => lastSeen = store.NewestVersion();

    public void Listen(Session session, long number, Query query) => beginning.Add((session, number, query));

    public void Stop(Session session, long number)
    {
        if (!session.Listenings.Remove(number, out var listening)) return;
        Drop(session, listening.Live);
        if (session.Listenings.Count == 0) listeners.Remove(session);
    }

    public void Leave(Session session)
    {
        foreach (var number in session.Listenings.Keys.ToList()) Stop(session, number);
    }

    /// <summary>Who signs in or changes teams sees other things from then on.</summary>
    public void Renew(Session session)
    {
        foreach (var (number, listening) in session.Listenings) beginning.Add((session, number, listening.Asked));
    }

    /// <summary>The commit in which they were to begin has failed.</summary>
    public void Undo() => beginning.Clear();

    /// <summary>Brings every live query up to date that a change since the last time concerns, and begins the new ones.</summary>
    public void Update(Store store)
    {
        var changes = store.ChangesSince(lastSeen);
        if (changes.Count > 0)
        {
            lastSeen = changes[^1].Version;
            var changed = changes.Where(change => change.Path.Collection == Collections.User).Select(change => change.Id).ToHashSet();
            foreach (var session in listeners)
                if (changed.Contains(session.UserId)) Renew(session);
            foreach (var live in all.Values)
            {
                if (!changes.Exists(live.Concerns) || live.Refresh(store) is not { } news) continue;
                foreach (var listener in live.Listeners) tell(listener, news);
            }
        }
        foreach (var (session, number, query) in beginning) Begin(store, session, number, query);
        beginning.Clear();
    }

    /// <summary>Gives a device all that it may see of a query, and from then on what changes.</summary>
    void Begin(Store store, Session session, long number, Query asked)
    {
        var former = session.Listenings.GetValueOrDefault(number);
        if (former is null && session.Listenings.Count >= MostOfOne) return;
        var live = Find(store, session, asked);
        if (former is not null && former.Live == live) return;
        session.Listenings[number] = new(asked, live);
        listeners.Add(session);
        Drop(session, former?.Live);
        live?.Listeners.Add(session);
        tell(session, live?.Everything(number) ?? new() { ["listener"] = number, ["documents"] = new List<object?>() });
    }

    LiveQuery? Find(Store store, Session session, Query asked)
    {
        try
        {
            if (session.UserId.Length == 0 || DocumentOperations.Narrow(new(store, settings, session.UserId, session), asked, isLive: true) is not { } query)
                return null;
            var key = Encoding.UTF8.GetString(FieldsJson.Write(Wire.Write(query)));
            if (all.TryGetValue(key, out var live)) return live;
            live = new(++last, key, query);
            live.Load(store);
            all.Add(key, live);
            return live;
        }
        catch (Exception error) when (error is not DbException)
        {
            // Whatever is wrong with it, those who come after it are waiting.
            if (error is not Refusal) log($"The cloud failed at a listener: {error}");
            return null;
        }
    }

    void Drop(Session session, LiveQuery? live)
    {
        if (live is null || session.Listenings.Values.Any(listening => listening.Live == live)) return;
        live.Listeners.Remove(session);
        if (live.Listeners.Count == 0) all.Remove(live.Key);
    }
}
