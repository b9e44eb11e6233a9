using System.Collections.Concurrent;
using System.Diagnostics;

namespace Trillium.Cloud;

/// <summary>Runs the cloud: processes requests in batches, each in one transaction, and notifies subscribers of changes. Runs on its own thread after
/// <see cref="Start"/>, otherwise whenever <see cref="Work"/> is called.</summary>
public sealed class CloudHost : IDisposable
{
    static readonly TimeSpan pollInterval = TimeSpan.FromSeconds(0.2);
    static readonly TimeSpan neighbourInterval = TimeSpan.FromSeconds(0.5), housekeepingInterval = TimeSpan.FromMinutes(1);
    /// <summary>Maximum time that <see cref="Dispose"/> waits: another process may hold the database while a player closes the game.</summary>
    static readonly TimeSpan closeTimeout = TimeSpan.FromSeconds(1.5);
    /// <summary>After this time <see cref="CanWrite"/> returns false.</summary>
    static readonly TimeSpan writeCheckTimeout = TimeSpan.FromSeconds(2);

    const int MaxAddresses = 10_000;

    readonly TimeProvider time;
    readonly ConcurrentQueue<Request> requests = new();
    readonly ConcurrentQueue<TaskCompletionSource<bool>> writeChecks = new();
    readonly AutoResetEvent workAvailable = new(false);
    readonly CancellationTokenSource shutdown = new();
    readonly HashSet<Session> sessions = [];
    readonly ConcurrentDictionary<string, UsageMeter> usageByAddress = new();
    readonly FairScheduler scheduler = new();
    readonly LiveQueries liveQueries;
    readonly RequestHandler requestHandler;
    readonly StoreConnection connection;
    Thread? thread;
    DateTimeOffset nextHousekeeping, nextNeighbourCheck;
    bool hasCommitted;

    public CloudHost(Database database, CloudSettings? settings = null, TimeProvider? time = null, Action<string>? log = null)
    {
        Settings = settings ?? new();
        this.time = time ?? TimeProvider.System;
        Log = new(this.time, log ?? (_ => { }));
        liveQueries = new(Settings, Send, Log.WriteError);
        RejectionLog = new(this.time, Log.Write);
        requestHandler = new(Settings, sessions, liveQueries, RejectionLog, Log.WriteError);
        connection = new(database, this.time, InitializeStore, Log, shutdown.Token);
        database.Changed = () => workAvailable.Set();
    }

    public CloudSettings Settings { get; }
    public CloudLog Log { get; }
    public RejectionLog RejectionLog { get; }

    /// <summary>Raised when the host has stopped because its database is damaged.</summary>
    public event Action? DatabaseDamaged;

    /// <summary>Opens a connection for one client. Calls <paramref name="onMessage"/> on the host's thread.</summary>
    /// <param name="address">The client's network address; empty within this process.</param>
    /// <param name="challenge">Signed by the client to prove its key; random if null.</param>
    public ICloudConnection Connect(Action<Fields> onMessage, string address = "", string? challenge = null)
    {
        // Limits the memory. Forgetting the usage of an address only gives it a new start.
        if (usageByAddress.Count > MaxAddresses) usageByAddress.Clear();
        var session = new Session(this, onMessage, address, usageByAddress.GetOrAdd(address, _ => new()), challenge);
        Enqueue(new(session, new() { ["do"] = "" }));
        return session;
    }

    /// <summary>Opens the database now and throws if that fails. Without this call <see cref="Work"/> opens it, and tries again until it
    /// succeeds.</summary>
    public void Open() => connection.Open();

    public void Start()
    {
        thread = new(Run) { IsBackground = true, Name = "Cloud" };
        thread.Start();
    }

    /// <summary>Processes everything received so far, for all clients.</summary>
    public void Work()
    {
        if (connection.IsLost ? !connection.Reopen() : !connection.IsOpen && !TryOpenStore()) return;
        do
        {
            while (requests.TryDequeue(out var request)) scheduler.Enqueue(request);
            if (scheduler.HasRequests) ProcessBatch();
            RunPeriodicTasks();
            if (Store.HasChanges() || hasCommitted || liveQueries.HasPendingUpdates || liveQueries.IsThrottled) liveQueries.Update(Store);
            hasCommitted = false;
        }
        while (scheduler.HasRequests || !requests.IsEmpty || liveQueries.HasPendingUpdates);
    }

    /// <summary>Whether a document of the maximum length can be written. Writes one to find out, because a full disk gives no other sign; the result
    /// is valid for one second.</summary>
    public async Task<bool> CanWrite()
    {
        var check = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        writeChecks.Enqueue(check);
        workAvailable.Set();
        return await Task.WhenAny(check.Task, Task.Delay(writeCheckTimeout)) == check.Task && await check.Task;
    }

    /// <summary>Processes everything received so far, unless the database does not respond.</summary>
    public void Dispose()
    {
        shutdown.Cancel();
        workAvailable.Set();
        if (thread is null) connection.Dispose();
        else thread.Join(closeTimeout);
    }

    Store Store => connection.Store;

    internal void Enqueue(Request request)
    {
        request.Session.AddPending(1);
        requests.Enqueue(request);
        workAvailable.Set();
    }

    void Run()
    {
        var isLast = false;
        while (!isLast)
        {
            isLast = shutdown.IsCancellationRequested;
            try
            {
                Work();
                if (!isLast) workAvailable.WaitOne(pollInterval);
            }
            catch (Exception error)
            {
                if (connection.Recover(error)) continue;
                DatabaseDamaged?.Invoke();
                break;
            }
        }
        connection.Dispose();
    }

    /// <summary>Runs write checks, housekeeping and the simulated neighbours.</summary>
    void RunPeriodicTasks()
    {
        if (!writeChecks.IsEmpty)
        {
            var canWrite = connection.CanWrite(Settings.MaxDocumentLength);
            while (writeChecks.TryDequeue(out var check)) check.SetResult(canWrite);
        }
        if (time.GetUtcNow() >= nextHousekeeping)
        {
            nextHousekeeping = time.GetUtcNow() + housekeepingInterval;
            TryInTransaction(() =>
            {
                if (Housekeeping.Run(Store, Settings)) nextHousekeeping = default;
            });
        }
        if (Settings.Neighbours == 0 || time.GetUtcNow() < nextNeighbourCheck) return;
        nextNeighbourCheck = time.GetUtcNow() + neighbourInterval;
        if (NeighbourSchedule.FindDue(Store).Count > 0) TryInTransaction(() => ScheduledAction.RunAll(Store, Settings, Log.WriteError));
        if (!Neighbours.IsUpdateDue(Store, Settings)) return;
        // Continue at once if it succeeded, as there may be more to do. After an error wait: it would fail again.
        nextNeighbourCheck = TryInTransaction(() => Neighbours.Update(Store, Settings)) ? default : time.GetUtcNow() + housekeepingInterval;
    }

    bool TryInTransaction(Action work)
    {
        var succeeded = connection.TryInTransaction(work);
        hasCommitted |= succeeded;
        return succeeded;
    }

    void InitializeStore(Store store)
    {
        store.Begin();
        Housekeeping.CreateLeaderboards(store);
        store.Commit();
        liveQueries.SkipEarlierChanges(store);
    }

    /// <summary>Opens the store and sends connected clients a challenge, so that they authenticate again. If that fails, tells waiting clients that
    /// the cloud is unreachable.</summary>
    bool TryOpenStore()
    {
        if (connection.TryOpen())
        {
            foreach (var session in sessions)
            {
                liveQueries.RemoveSession(session);
                Send(session, RequestHandler.CreateChallenge(session));
            }
            return true;
        }
        while (requests.TryDequeue(out var request))
        {
            request.Session.AddPending(-1);
            if (request.Message is null) sessions.Remove(request.Session);
            else if (sessions.Add(request.Session)) Send(request.Session, new() { ["cut"] = true });
        }
        return false;
    }

    /// <param name="single">A request to process alone because its batch has failed; null for the next batch.</param>
    void ProcessBatch(Request? single = null)
    {
        List<Request> batch = single is null ? [] : [single];
        var answers = new List<(Session, Fields)>();
        while (true)
        {
            answers.Clear();
            try
            {
                foreach (var request in single is null ? scheduler.TakeBatch(batch) : batch)
                    if (requestHandler.Handle(Store, request) is { } answer) answers.Add((request.Session, answer));
                Store.Commit();
                break;
            }
            catch (Exception error) when (!connection.IsDamaged(error))
            {
                if (connection.CanRetry(error)) continue;
                Log.WriteError($"Cannot commit a transaction: {error.Message}");
                if (batch.Count > 1)
                {
                    // One request may be the cause: process each alone, so that the others succeed.
                    foreach (var request in batch) ProcessBatch(request);
                    return;
                }
                answers.Clear();
                if (batch[0].Message is { } message)
                    answers.Add((batch[0].Session, RequestHandler.CreateError(message, "The cloud cannot do this now")));
                break;
            }
        }
        hasCommitted = true;
        foreach (var (session, answer) in answers)
        {
            var start = Stopwatch.GetTimestamp();
            Send(session, answer);
            session.AddUsageSince(start);
        }
    }

    void Send(Session session, Fields message)
    {
        try
        {
            session.SendToClient(message);
        }
        catch (Exception error)
        {
            Log.WriteError($"Cannot send a message to a client: {error}");
        }
    }
}
