using System.Collections.Concurrent;
using System.Data.Common;
using System.Diagnostics;
using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>The cloud at work: takes what devices send, does all that came in meanwhile in one commit, answers, and tells listeners what has changed.
/// It works on a thread of its own after <see cref="Start"/>, else wherever <see cref="Work"/> is called.</summary>
public sealed class CloudHost : IDisposable
{
    static readonly TimeSpan round = TimeSpan.FromSeconds(0.2), lookPause = TimeSpan.FromSeconds(0.5), housekeepingPause = TimeSpan.FromMinutes(1);
    static readonly TimeSpan tryPause = TimeSpan.FromSeconds(10), shortPause = TimeSpan.FromSeconds(1), trialPause = shortPause;
    /// <summary>Who closes a game waits no longer, whoever else holds the database.</summary>
    static readonly TimeSpan farewell = TimeSpan.FromSeconds(1.5);
    /// <summary>Whoever asks whether anything can be written takes silence for a no.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(2);

    const int MostAddresses = 10_000;

    readonly Database database;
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
    Thread? thread;
    Store? store;
    DateTimeOffset nextHousekeeping, nextLook, nextTry, nextTrial;
    bool hasWorked, isDamaged, canWrite;

    public CloudHost(Database database, CloudSettings? settings = null, TimeProvider? time = null, Action<string>? log = null)
    {
        this.database = database;
        Settings = settings ?? new();
        this.time = time ?? TimeProvider.System;
        this.log = log ?? (_ => { });
        live = new(Settings, Tell, this.log);
        Refusals = new(this.time, this.log);
        reception = new(Settings, sessions, live, Refusals, this.log);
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
    public void Open()
    {
        store = new(database, time);
        store.Begin();
        Housekeeping.Prepare(store);
        store.Commit();
        live.Begin(store);
    }

    public void Start()
    {
        thread = new(Run) { IsBackground = true, Name = "Cloud" };
        thread.Start();
    }

    /// <summary>Does everything that has come in so far, for all devices.</summary>
    public void Work()
    {
        if (store is { IsConnected: false } ? !Reopen() : store is null && !TryOpen()) return;
        do
        {
            while (requests.TryDequeue(out var request)) turns.Add(request);
            if (turns.IsAny) Do();
            KeepHouse();
            if (store!.HasNews() || hasWorked || live.IsBehind) live.Update(store);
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
        if (thread is null) store?.Dispose();
        else thread.Join(farewell);
    }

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
                Undo();
                if (store is { IsConnected: false }) continue;
                isDamaged = database.IsDamaged(error);
                log(isDamaged ? $"The cloud's file is damaged: {error.Message}" : $"The cloud stumbled: {error}");
                if (isDamaged) Close();
                if (isDamaged && !database.CanBeginAnew)
                {
                    Broken?.Invoke();
                    break;
                }
                end.Token.WaitHandle.WaitOne(shortPause);
            }
        }
        store?.Dispose();
    }

    /// <summary>What happens by itself: things have had their time, and neighbours live on.</summary>
    void KeepHouse()
    {
        if (!trials.IsEmpty)
        {
            if (time.GetUtcNow() >= nextTrial)
            {
                nextTrial = time.GetUtcNow() + trialPause;
                canWrite = Keep(() => store!.Write(new(Collections.State, "trial"),
                    new() { ["text"] = RandomNumberGenerator.GetHexString(Settings.LongestDocument) }));
            }
            while (trials.TryDequeue(out var trial)) trial.SetResult(canWrite);
        }
        if (time.GetUtcNow() >= nextHousekeeping)
        {
            nextHousekeeping = time.GetUtcNow() + housekeepingPause;
            Keep(() =>
            {
                if (Housekeeping.Run(store!, Settings)) nextHousekeeping = default;
            });
        }
        if (Settings.Neighbours == 0 || time.GetUtcNow() < nextLook) return;
        nextLook = time.GetUtcNow() + lookPause;
        if (Plans.IsAnyDue(store!)) Keep(() => Plans.Run(store!, Settings, log));
        if (!Neighbours.IsAnyDue(store!, Settings)) return;
        Keep(() => Neighbours.Step(store!, Settings));
        // There may be more to do.
        nextLook = default;
    }

    bool Keep(Action duty)
    {
        try
        {
            store!.Begin();
            duty();
            store.Commit();
            return hasWorked = true;
        }
        catch (DbException error) when (!database.IsDamaged(error))
        {
            Undo();
            log($"The cloud could not tidy up: {error.Message}");
            return false;
        }
    }

    /// <summary>While the store cannot be opened, devices are told that nobody is there.</summary>
    bool TryOpen()
    {
        while (time.GetUtcNow() >= nextTry)
        {
            var isFresh = isDamaged;
            try
            {
                if (isDamaged) database.BeginAnew();
                isDamaged = false;
                Open();
                foreach (var session in sessions)
                {
                    live.Leave(session);
                    Tell(session, Reception.Challenge(session));
                }
                return true;
            }
            catch (Exception error) when (error is DbException or IOException or UnauthorizedAccessException)
            {
                log($"The cloud cannot be opened: {error.Message}");
                Close();
                isDamaged = database.CanBeginAnew && database.IsDamaged(error);
                // What had to make room for a new one leaves no reason to wait.
                nextTry = isDamaged && !isFresh ? default : time.GetUtcNow() + tryPause;
            }
        }
        while (requests.TryDequeue(out var request))
        {
            request.Session.Wait(-1);
            if (request.Message is null) sessions.Remove(request.Session);
            else if (sessions.Add(request.Session)) Tell(request.Session, new() { ["cut"] = true });
        }
        return false;
    }

    void Close()
    {
        store?.Dispose();
        store = null;
        nextTry = default;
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
            // While it starts it refuses in many ways.
            catch (Exception error) when (!database.IsDamaged(error))
            {
                end.Token.WaitHandle.WaitOne(shortPause);
            }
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
                    if (reception.Answer(store!, request) is { } answer) answers.Add((request.Session, answer));
                store!.Commit();
                break;
            }
            catch (Exception error) when (!database.IsDamaged(error))
            {
                Undo();
                if (database.IsBusy(error) || (!store!.IsConnected && Reopen())) continue;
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

    void Undo()
    {
        try
        {
            store?.Undo();
        }
        catch (Exception error) when (error is DbException or InvalidOperationException)
        {
            // The database has done so by itself.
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
