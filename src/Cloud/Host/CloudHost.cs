using System.Collections.Concurrent;
using System.Data.Common;
using System.Text;

namespace Trillium.Cloud;

/// <summary>The cloud at work: takes what devices send, does all that came in meanwhile in one commit, answers, and tells listeners what has changed.
/// It works on a thread of its own after <see cref="Start"/>, else wherever <see cref="Work"/> is called.</summary>
public sealed class CloudHost : IDisposable
{
    const int MostAtOnce = 200, MostListenings = 30;

    static readonly TimeSpan round = TimeSpan.FromSeconds(0.2), housekeepingPause = TimeSpan.FromMinutes(1);

    readonly Database database;
    readonly TimeProvider time;
    readonly Action<string> log;
    readonly ConcurrentQueue<Request> requests = new();
    readonly AutoResetEvent arrival = new(false);
    readonly CancellationTokenSource end = new();
    readonly HashSet<Session> sessions = [];
    readonly Dictionary<string, LiveQuery> lives = [];
    readonly List<(Session Session, long Number, Query Query)> newListeners = [];
    Thread? thread;
    Store? store;
    long lastSeen, lastLive;
    DateTimeOffset nextHousekeeping;

    public CloudHost(Database database, CloudSettings? settings = null, TimeProvider? time = null, Action<string>? log = null)
    {
        this.database = database;
        Settings = settings ?? new();
        this.time = time ?? TimeProvider.System;
        this.log = log ?? (_ => { });
        database.Wake = () => arrival.Set();
    }

    public CloudSettings Settings { get; }

    /// <summary>Opens a line for one device. What the cloud says is told on the thread that works.</summary>
    public ILine Connect(Action<Fields> tell)
    {
        var session = new Session(this, tell);
        Take(new(session, new() { ["do"] = "" }));
        return session;
    }

    public void Start()
    {
        thread = new(Run) { IsBackground = true, Name = "Cloud" };
        thread.Start();
    }

    /// <summary>Does everything that has come in so far, for all devices.</summary>
    public void Work()
    {
        if (store is null && !Open()) return;
        while (!requests.IsEmpty)
        {
            var batch = new List<Request>();
            while (batch.Count < MostAtOnce && requests.TryDequeue(out var request)) batch.Add(request);
            Do(batch);
        }
        KeepHouse();
        if (store!.HasNews()) Tell();
    }

    /// <summary>What has come in is still done.</summary>
    public void Dispose()
    {
        end.Cancel();
        arrival.Set();
        thread?.Join();
        store?.Dispose();
    }

    internal void Take(Request request)
    {
        requests.Enqueue(request);
        arrival.Set();
    }

    void Run()
    {
        var isLast = false;
        while (!isLast)
        {
            isLast = end.IsCancellationRequested;
            try
            {
                Work();
                if (!isLast) arrival.WaitOne(round);
            }
            catch (Exception error)
            {
                log($"The cloud stumbled: {error}");
                store?.Undo();
                end.Token.WaitHandle.WaitOne(TimeSpan.FromSeconds(1));
            }
        }
    }

    /// <summary>What happens by itself: things have had their time, and neighbours live on.</summary>
    void KeepHouse()
    {
        if (time.GetUtcNow() >= nextHousekeeping)
        {
            nextHousekeeping = time.GetUtcNow() + housekeepingPause;
            Keep(() => Housekeeping.Run(store!, Settings));
        }
        if (Settings.Neighbours == 0) return;
        if (Plans.IsAnyDue(store!)) Keep(() => Plans.Run(store!, Settings, log));
        if (Neighbours.IsAnyDue(store!, Settings)) Keep(() => Neighbours.Step(store!, Settings));
    }

    void Keep(Action duty)
    {
        try
        {
            store!.Begin();
            duty();
            store.Commit();
            Tell();
        }
        catch (DbException error)
        {
            Undo();
            log($"The cloud could not tidy up: {error.Message}");
        }
    }

    /// <summary>While the store cannot be opened, devices are told that nobody is there.</summary>
    bool Open()
    {
        try
        {
            store = new(database, time);
            store.Begin();
            Housekeeping.Prepare(store);
            store.Commit();
            lastSeen = store.NewestVersion();
            foreach (var session in sessions) Tell(session, Challenge(session));
            return true;
        }
        catch (Exception error) when (error is DbException or IOException or UnauthorizedAccessException)
        {
            log($"The cloud cannot be opened: {error.Message}");
            while (requests.TryDequeue(out var request))
            {
                if (request.Message is null) sessions.Remove(request.Session);
                else if (sessions.Add(request.Session)) Tell(request.Session, new() { ["cut"] = true });
            }
            return false;
        }
    }

    /// <summary>The database has hung up, as when it starts anew: the same requests wait until it is back. False when the cloud ends first.</summary>
    bool Reopen()
    {
        log("The cloud has lost its database, and tries to find it again");
        store!.Dispose();
        while (!end.IsCancellationRequested)
        {
            try
            {
                store = new(database, time);
                return true;
            }
            catch (DbException)
            {
                end.Token.WaitHandle.WaitOne(TimeSpan.FromSeconds(1));
            }
        }
        return false;
    }

    static Fields Challenge(Session session) => new() { ["challenge"] = session.Challenge };

    void Do(List<Request> batch)
    {
        var answers = new List<(Session, Fields)>();
        while (true)
        {
            answers.Clear();
            newListeners.Clear();
            try
            {
                foreach (var request in batch)
                    if (Answer(request) is { } answer) answers.Add((request.Session, answer));
                store!.Commit();
                break;
            }
            catch (DbException error)
            {
                Undo();
                if (store!.IsBusy(error)) continue;
                if (!store.IsConnected && Reopen()) continue;
                log($"The cloud could not write: {error.Message}");
                if (batch.Count > 1)
                {
                    // One of them may be the cause, and the others shall not suffer.
                    foreach (var request in batch) Do([request]);
                    return;
                }
                answers.Clear();
                if (batch[0].Message is { } message) answers.Add((batch[0].Session, Failure(message, "The cloud cannot do this now")));
                break;
            }
        }
        foreach (var (session, answer) in answers) Tell(session, answer);
        Tell();
    }

    void Undo()
    {
        try
        {
            store!.Undo();
        }
        catch (DbException)
        {
            // The database has done so by itself.
        }
    }

    Fields? Answer(Request request)
    {
        var session = request.Session;
        if (request.Message is not { } message)
        {
            Leave(session);
            return null;
        }
        var what = message.Text("do");
        // Sent before the device knew that this is a new line: it will say so again once it has greeted.
        if (session.DeviceKey.Length == 0 && what is not ("" or "greet")) return null;
        switch (what)
        {
            case "":
                sessions.Add(session);
                return Challenge(session);
            case "greet": return Greet(session, message);
            case "signOut":
                session.UserId = "";
                Renew(session);
                return null;
            case "listen":
                newListeners.Add((session, message.Whole("listener"), Wire.ReadQuery(message.Map("query") ?? [])));
                return null;
            case "stop":
                Stop(session, message.Whole("listener"));
                return null;
            case var name:
                var isCall = name == "call";
                var operation = isCall ? Functions.All.GetValueOrDefault(message.Text("name")) : Operation.All.GetValueOrDefault(name);
                if (operation is null) return Failure(message, "The cloud does not know how to do this");
                return Answer(request, message, operation, isCall ? message.Map("arguments") ?? [] : message);
        }
    }

    Fields Answer(Request request, Fields message, Operation operation, Fields arguments)
    {
        var session = request.Session;
        var caller = new Caller(store!, Settings, request.UserId ??= session.UserId, session);
        try
        {
            if (caller.Id.Length == 0 && !operation.IsForAll && !operation.SignsIn) throw new Refusal("Sign in first");
            if (operation.Writes) store!.Begin();
            if (operation.Writes && !operation.IsForAll && !operation.SignsIn && !Accounts.IsThere(store!, caller.Id)) throw new Refusal("This account is gone");
            var value = store!.Attempt(() => operation.Writes ? Repeats.Answer(caller, message.Text("once"), () => operation.Answer(caller, arguments))
                : operation.Answer(caller, arguments));
            if (operation.SignsIn && value is Fields user)
            {
                session.UserId = user.Text("id");
                Renew(session);
            }
            return new() { ["answer"] = message.Whole("number"), ["value"] = value };
        }
        catch (Refusal refusal)
        {
            return Failure(message, refusal.Message);
        }
        catch (Exception error) when (error is not DbException)
        {
            log($"The cloud failed at \"{message.Text("do")}\": {error}");
            return Failure(message, "The cloud cannot do this");
        }
    }

    static Fields Failure(Fields message, string reason) => new() { ["answer"] = message.Whole("number"), ["error"] = reason };

    /// <summary>The device proves its key, and goes on as who it was before the line was cut.</summary>
    Fields Greet(Session session, Fields message)
    {
        var key = message.Text("key");
        if (!DeviceKey.IsSigned(key, session.Challenge, message.Text("signature"))) return Failure(message, "This device is not who it says");
        session.DeviceKey = key;
        session.UserId = message.Text("user") is { Length: > 0 } user && Accounts.MayReturn(store!, user, key) ? user : "";
        return new() { ["answer"] = message.Whole("number"), ["value"] = session.UserId };
    }

    void Leave(Session session)
    {
        foreach (var number in session.Listenings.Keys.ToList()) Stop(session, number);
        sessions.Remove(session);
    }

    void Tell(Session session, Fields message)
    {
        try
        {
            session.Tell(message);
        }
        catch (Exception error)
        {
            log($"A device could not be told: {error}");
        }
    }

    /// <summary>Brings every live query up to date that a change since the last time concerns.</summary>
    void Tell()
    {
        var changes = store!.ChangesSince(lastSeen);
        if (changes.Count > 0) Tell(changes);
        foreach (var (session, number, query) in newListeners) Listen(session, number, query);
        newListeners.Clear();
    }

    void Tell(List<Document> changes)
    {
        lastSeen = changes[^1].Version;
        // Who has changed teams sees other things from now on.
        var changed = changes.Select(change => change.Path).ToHashSet();
        foreach (var session in sessions)
            if (session.Listenings.Count > 0 && changed.Contains($"{Collections.User}/{session.UserId}")) Renew(session);
        foreach (var live in lives.Values)
        {
            if (!changes.Exists(change => IsIn(change, live.Collection) && live.Concerns(change)) || live.Refresh(store!) is not { } news) continue;
            foreach (var listener in live.Listeners) Tell(listener, news);
        }
    }

    static bool IsIn(Document document, string collection) =>
        document.Path.Length > collection.Length && document.Path[collection.Length] == '/' && document.Path.StartsWith(collection, StringComparison.Ordinal)
        && document.Path.IndexOf('/', collection.Length + 1) < 0;

    /// <summary>Gives a device all that it may see of a query, and from then on what changes.</summary>
    void Listen(Session session, long number, Query asked)
    {
        if (!sessions.Contains(session) || session.Listenings.Count >= MostListenings) return;
        var live = Find(session, asked);
        var former = session.Listenings.GetValueOrDefault(number);
        if (former is not null && former.Live == live) return;
        session.Listenings[number] = new(asked, live);
        Drop(session, former?.Live);
        live?.Listeners.Add(session);
        Tell(session, live?.Everything(number) ?? new() { ["listener"] = number, ["documents"] = new List<object?>() });
    }

    LiveQuery? Find(Session session, Query asked)
    {
        try
        {
            if (session.UserId.Length == 0 || DocumentOperations.Narrow(new(store!, Settings, session.UserId, session), asked) is not { } query) return null;
            var key = Encoding.UTF8.GetString(FieldsJson.Write(Wire.Write(query)));
            if (lives.TryGetValue(key, out var live)) return live;
            live = new(++lastLive, key, query);
            live.Load(store!);
            lives.Add(key, live);
            return live;
        }
        catch (Refusal)
        {
            return null;
        }
    }

    void Stop(Session session, long number)
    {
        if (session.Listenings.Remove(number, out var listening)) Drop(session, listening.Live);
    }

    void Drop(Session session, LiveQuery? live)
    {
        if (live is null || session.Listenings.Values.Any(listening => listening.Live == live)) return;
        live.Listeners.Remove(session);
        if (live.Listeners.Count == 0) lives.Remove(live.Key);
    }

    void Renew(Session session)
    {
        foreach (var (number, listening) in session.Listenings) newListeners.Add((session, number, listening.Asked));
    }
}
