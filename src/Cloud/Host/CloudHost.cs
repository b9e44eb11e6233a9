using System.Collections.Concurrent;
using System.Diagnostics;

namespace Trillium.Cloud;

/// <summary>The cloud at work: takes what devices send, does all that came in meanwhile in one commit, answers, and tells listeners what has changed.
/// It works on a thread of its own after <see cref="Start"/>, else wherever <see cref="Work"/> is called.</summary>
public sealed class CloudHost : IDisposable
{
    static readonly TimeSpan round = TimeSpan.FromSeconds(0.2), lookPause = TimeSpan.FromSeconds(0.5), housekeepingPause = TimeSpan.FromMinutes(1);
    /// <summary>Who closes a game waits no longer, whoever else holds the database.</summary>
    static readonly TimeSpan farewell = TimeSpan.FromSeconds(1.5);
    /// <summary>Whoever asks whether anything can be written takes silence for a no.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(2);

    const int MostAddresses = 10_000;

    readonly TimeProvider time;
    readonly Action<string> log;
    readonly ConcurrentQueue<Request> requests = new();
    readonly ConcurrentQueue<TaskCompletionSource<bool>> trials = new();
    readonly AutoResetEvent arrival = new(false);
    readonly CancellationTokenSource end = new();
    readonly HashSet<Session> sessions = [];
    readonly ConcurrentDictionary<string, Effort> efforts = new();
    readonly Turns turns = new();
    readonly LiveQueries live;
    readonly Reception reception;
    readonly StoreConnection connection;
    Thread? thread;
    DateTimeOffset nextHousekeeping, nextLook;
    bool hasWorked;

    public CloudHost(Database database, CloudSettings? settings = null, TimeProvider? time = null, Action<string>? log = null)
    {
        Settings = settings ?? new();
        this.time = time ?? TimeProvider.System;
        this.log = log ?? (_ => { });
        live = new(Settings, Tell, this.log);
        Refusals = new(this.time, this.log);
        reception = new(Settings, sessions, live, Refusals, this.log);
        connection = new(database, this.time, Prepare, this.log, end.Token);
        database.Wake = () => arrival.Set();
    }

    public CloudSettings Settings { get; }
    public Refusals Refusals { get; }

    /// <summary>Told when the cloud has ended by itself, since its database is damaged.</summary>
    public event Action? Broken;

    /// <summary>Opens a line for one device. What the cloud says is told on the thread that works.</summary>
    /// <param name="address">Where on the network the device is; empty within this process.</param>
    /// <param name="question">What the device will sign; without one the cloud asks something.</param>
    public ILine Connect(Action<Fields> tell, string address = "", string? question = null)
    {
        // Who comes back after that many others is a stranger again.
        if (efforts.Count > MostAddresses) efforts.Clear();
        var session = new Session(this, tell, address, efforts.GetOrAdd(address, _ => new()), question);
        Take(new(session, new() { ["do"] = "" }));
        return session;
    }

    /// <summary>Opens the database now, and throws when that cannot be done. Otherwise it is opened by itself, as soon as it can be.</summary>
    public void Open() => connection.Open();

    public void Start()
    {
        thread = new(Run) { IsBackground = true, Name = "Cloud" };
        thread.Start();
    }

    /// <summary>Does everything that has come in so far, for all devices.</summary>
    public void Work()
    {
        if (connection.IsLost ? !connection.Reopen() : !connection.IsOpen && !Begin()) return;
        do
        {
            while (requests.TryDequeue(out var request)) turns.Add(request);
            if (turns.IsAny) Do();
            KeepHouse();
            if (Store.HasNews() || hasWorked || live.IsBehind || live.IsLate) live.Update(Store);
            hasWorked = false;
        }
        while (turns.IsAny || !requests.IsEmpty || live.IsBehind);
    }

    /// <summary>Whether a garden can be written just now. It is tried with as much as one may take, since a full disk gives no other sign; whoever
    /// asks again within a second hears the same.</summary>
    public async Task<bool> CanWrite()
    {
        var trial = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        trials.Enqueue(trial);
        arrival.Set();
        return await Task.WhenAny(trial.Task, Task.Delay(patience)) == trial.Task && await trial.Task;
    }

    /// <summary>What has come in is still done, unless the database does not answer.</summary>
    public void Dispose()
    {
        end.Cancel();
        arrival.Set();
        if (thread is null) connection.Dispose();
        else thread.Join(farewell);
    }

    Store Store => connection.Store;

    internal void Take(Request request)
    {
        request.Session.Wait(1);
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
                if (connection.Recover(error)) continue;
                Broken?.Invoke();
                break;
            }
        }
        connection.Dispose();
    }

    /// <summary>What happens by itself: things have had their time, and neighbours live on.</summary>
    void KeepHouse()
    {
        if (!trials.IsEmpty)
        {
            var canWrite = connection.CanWrite(Settings.LongestDocument);
            while (trials.TryDequeue(out var trial)) trial.SetResult(canWrite);
        }
        if (time.GetUtcNow() >= nextHousekeeping)
        {
            nextHousekeeping = time.GetUtcNow() + housekeepingPause;
            Keep(() =>
            {
                if (Housekeeping.Run(Store, Settings)) nextHousekeeping = default;
            });
        }
        if (Settings.Neighbours == 0 || time.GetUtcNow() < nextLook) return;
        nextLook = time.GetUtcNow() + lookPause;
        if (Plans.FindDue(Store).Count > 0) Keep(() => DuePlan.RunAll(Store, Settings, log));
        if (!Neighbours.IsAnyDue(Store, Settings)) return;
        // There may be more to do. What went wrong would do so again at once.
        nextLook = Keep(() => Neighbours.Step(Store, Settings)) ? default : time.GetUtcNow() + housekeepingPause;
    }

    bool Keep(Action duty)
    {
        var isDone = connection.Keep(duty);
        hasWorked |= isDone;
        return isDone;
    }

    /// <summary>Makes ready what was opened just now.</summary>
    void Prepare(Store store)
    {
        store.Begin();
        Housekeeping.Prepare(store);
        store.Commit();
        live.Begin(store);
    }

    /// <summary>Opens the store, and greets who is there already. While it cannot be opened, devices are told that nobody is there.</summary>
    bool Begin()
    {
        if (connection.TryOpen())
        {
            foreach (var session in sessions)
            {
                live.Leave(session);
                Tell(session, Reception.Challenge(session));
            }
            return true;
        }
        while (requests.TryDequeue(out var request))
        {
            request.Session.Wait(-1);
            if (request.Message is null) sessions.Remove(request.Session);
            else if (sessions.Add(request.Session)) Tell(request.Session, new() { ["cut"] = true });
        }
        return false;
    }

    /// <param name="single">One that may have spoilt a commit; without it all do their share who are next.</param>
    void Do(Request? single = null)
    {
        List<Request> batch = single is null ? [] : [single];
        var answers = new List<(Session, Fields)>();
        while (true)
        {
            answers.Clear();
            try
            {
                foreach (var request in single is null ? turns.Take(batch) : batch)
                    if (reception.Answer(Store, request) is { } answer) answers.Add((request.Session, answer));
                Store.Commit();
                break;
            }
            catch (Exception error) when (!connection.IsDamaged(error))
            {
                if (connection.CanRepeat(error)) continue;
                log($"The cloud could not write: {error.Message}");
                if (batch.Count > 1)
                {
                    // One of them may be the cause, and the others shall not suffer.
                    foreach (var request in batch) Do(request);
                    return;
                }
                answers.Clear();
                if (batch[0].Message is { } message) answers.Add((batch[0].Session, Reception.Failure(message, "The cloud cannot do this now")));
                break;
            }
        }
        hasWorked = true;
        foreach (var (session, answer) in answers)
        {
            var start = Stopwatch.GetTimestamp();
            Tell(session, answer);
            session.Charge(start);
        }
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
}
