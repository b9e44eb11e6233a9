using System.Collections.Concurrent;
using System.Diagnostics;

namespace Trillium.Cloud;

/// <summary>Runs the cloud: processes requests in batches, with one transaction for each batch, and notifies subscribers of changes. Runs on its own
/// thread after <see cref="Start"/>, otherwise whenever <see cref="Work"/> is called.</summary>
public sealed class CloudHost : IDisposable
{
    /// <summary>Maximum time between two rounds of work, to notice changes by other processes and to run periodic tasks.</summary>
    static readonly TimeSpan pollInterval = TimeSpan.FromSeconds(0.2);
    /// <summary>Neighbours are simulated players.</summary>
    static readonly TimeSpan neighbourCheckInterval = TimeSpan.FromSeconds(0.5), housekeepingInterval = TimeSpan.FromMinutes(1);
    /// <summary>Maximum time that <see cref="Dispose"/> waits, because another process may have locked the database.</summary>
    static readonly TimeSpan closeTimeout = TimeSpan.FromSeconds(1.5);
    /// <summary>If the write takes longer than this, <see cref="CheckWritable"/> returns false.</summary>
    static readonly TimeSpan writeCheckTimeout = TimeSpan.FromSeconds(2);

    const int MaxNetworks = 10_000;

    readonly TimeProvider time;
    readonly ConcurrentQueue<Request> requests = new();
    readonly ConcurrentQueue<TaskCompletionSource<bool>> writeChecks = new();
    readonly AutoResetEvent workAvailable = new(false);
    readonly CancellationTokenSource shutdown = new();
    readonly HashSet<Session> sessions = [];
    readonly ConcurrentDictionary<string, UsageMeter> usageByNetwork = new();
    readonly FairScheduler scheduler = new();
    readonly LiveQueries liveQueries;
    readonly RequestHandler requestHandler;
    readonly StoreConnection storeConnection;
    Thread? thread;
    DateTimeOffset lastHousekeeping, lastNeighbourCheck;
    TimeSpan neighbourCheckDelay;
    bool mayHaveWritten;

    public CloudHost(Database database, CloudSettings? settings = null, TimeProvider? time = null, Action<string>? log = null)
    {
        Settings = settings ?? new();
        this.time = time ?? TimeProvider.System;
        Log = new(this.time, log ?? (_ => { }));
        liveQueries = new(Settings, Send, Log.WriteError);
        RejectionLog = new(this.time, Log.Write);
        requestHandler = new(Settings, sessions, liveQueries, RejectionLog, Log.WriteError);
        storeConnection = new(database, this.time, InitializeStore, Log, shutdown.Token);
        database.OnChanged = () => workAvailable.Set();
    }

    public CloudSettings Settings { get; }
    public CloudLog Log { get; }
    public RejectionLog RejectionLog { get; }

    /// <summary>Raised when the host stops because its database is damaged.</summary>
    public event Action? DatabaseDamaged;

    /// <summary>Opens a connection for one client. <see cref="Work"/> calls <paramref name="onMessage"/> for each message to the client.</summary>
    /// <param name="network">The client's IP address or, for IPv6, its address range; empty within this process.</param>
    /// <param name="challenge">Text that the client signs to prove that it owns its key; random if null.</param>
    public ICloudConnection Connect(Action<Fields> onMessage, string network = "", string? challenge = null)
    {
        // Limit the memory used for networks of earlier clients.
        if (usageByNetwork.Count > MaxNetworks) usageByNetwork.Clear();
        var session = new Session(this, onMessage, network, usageByNetwork.GetOrAdd(network, _ => new()), challenge);
        Enqueue(new(session, new() { ["do"] = "" }));
        return session;
    }

    /// <summary>Opens the database now, and throws if that fails. Without this call, <see cref="Work"/> opens it, with retries.</summary>
    public void Open() => storeConnection.Open();

    public void Start()
    {
        thread = new(Run) { IsBackground = true, Name = "Cloud" };
        thread.Start();
    }

    /// <summary>Processes all requests received so far, runs the periodic tasks that are due, and notifies subscribers of changes.</summary>
    public void Work()
    {
        if (storeConnection.IsLost ? !storeConnection.Reopen() : !storeConnection.IsOpen && !TryOpenStore()) return;
        do
        {
            while (requests.TryDequeue(out var request)) scheduler.Enqueue(request);
            if (scheduler.HasRequests) ProcessBatch();
            RunPeriodicTasks();
            if (Store.CheckForChanges() || mayHaveWritten || liveQueries.HasPendingUpdates || liveQueries.IsThrottled) liveQueries.Update(Store);
            mayHaveWritten = false;
        }
        // Without a thread of its own, the host works only when it gets a request, so it must not leave anything for later.
        while (scheduler.HasRequests || !requests.IsEmpty || liveQueries.HasPendingUpdates || (thread is null && liveQueries.IsThrottled));
    }

    /// <summary>Whether the database can be written. Also notices a full disk, by writing a large document.</summary>
    public async Task<bool> CheckWritable()
    {
        var check = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        writeChecks.Enqueue(check);
        workAvailable.Set();
        return await Task.WhenAny(check.Task, Task.Delay(writeCheckTimeout)) == check.Task && await check.Task;
    }

    /// <summary>Stops the host. On its own thread, the host first processes the requests received so far, if there is time.</summary>
    public void Dispose()
    {
        shutdown.Cancel();
        workAvailable.Set();
        if (thread is null) storeConnection.Dispose();
        else thread.Join(closeTimeout);
    }

    Store Store => storeConnection.Store;

    internal void Enqueue(Request request)
    {
        request.Session.ChangePendingCount(1);
        requests.Enqueue(request);
        workAvailable.Set();
    }

    void Run()
    {
        var isLastRound = false;
        while (!isLastRound)
        {
            isLastRound = shutdown.IsCancellationRequested;
            try
            {
                Work();
                if (!isLastRound) workAvailable.WaitOne(pollInterval);
            }
            catch (Exception error)
            {
                if (storeConnection.Recover(error)) continue;
                DatabaseDamaged?.Invoke();
                break;
            }
        }
        storeConnection.Dispose();
    }

    /// <summary>Runs write checks, housekeeping and the actions of simulated players, as far as they are due.</summary>
    void RunPeriodicTasks()
    {
        if (writeChecks.Count is > 0 and var checkCount)
        {
            var canWrite = storeConnection.CheckWritable(Settings.MaxDocumentLength);
            // Leave checks that were requested meanwhile: they need a new result.
            for (var i = 0; i < checkCount && writeChecks.TryDequeue(out var check); i++) check.SetResult(canWrite);
        }
        if (!time.IsRecent(lastHousekeeping, housekeepingInterval))
        {
            lastHousekeeping = time.GetUtcNow();
            TryInTransaction(() =>
            {
                Store.LimitSize(usesReserve: true);
                if (Housekeeping.Run(Store, Settings)) lastHousekeeping = default;
                Store.LimitSize(usesReserve: false);
            });
        }
        if (Settings.MaxNeighbours == 0 || time.IsRecent(lastNeighbourCheck, neighbourCheckDelay)) return;
        (lastNeighbourCheck, neighbourCheckDelay) = (time.GetUtcNow(), neighbourCheckInterval);
        if (NeighbourSchedule.FindDue(Store).Count > 0) TryInTransaction(() => ScheduledAction.RunBatch(Store, Settings, Log.WriteError));
        if (!Neighbours.IsUpdateDue(Store, Settings)) return;
        // After a success, the next update may be due at once. After an error, the next attempt would probably fail, too.
        neighbourCheckDelay = TryInTransaction(() => Neighbours.Update(Store, Settings)) ? TimeSpan.Zero : housekeepingInterval;
    }

    bool TryInTransaction(Action work)
    {
        var succeeded = storeConnection.TryInTransaction(work);
        mayHaveWritten |= succeeded;
        return succeeded;
    }

    void InitializeStore(Store store)
    {
        store.Begin();
        Housekeeping.CreateId(store);
        Housekeeping.CreateLeaderboards(store);
        store.Commit();
        liveQueries.SkipEarlierChanges(store);
    }

    /// <summary>Opens the store, and lets connected clients authenticate again. If that fails, tells new clients that the cloud is
    /// unreachable.</summary>
    bool TryOpenStore()
    {
        if (storeConnection.TryOpen())
        {
            foreach (var session in sessions)
            {
                liveQueries.RemoveSession(session);
                Send(session, RequestHandler.CreateChallengeMessage(session));
            }
            return true;
        }
        while (requests.TryDequeue(out var request))
        {
            request.Session.ChangePendingCount(-1);
            if (request.Message is null) sessions.Remove(request.Session);
            else if (sessions.Add(request.Session)) Send(request.Session, new() { ["cut"] = true });
        }
        return false;
    }

    /// <param name="singleRequest">A request to process alone because its batch has failed; null for the next batch.</param>
    void ProcessBatch(Request? singleRequest = null)
    {
        List<Request> batch = singleRequest is null ? [] : [singleRequest];
        var answers = new List<(Session, Fields)>();
        while (true)
        {
            answers.Clear();
            try
            {
                foreach (var request in singleRequest is null ? scheduler.TakeBatch(batch) : batch)
                    if (requestHandler.Handle(Store, request) is { } answer) answers.Add((request.Session, answer));
                Store.Commit();
                break;
            }
            catch (Exception error) when (!storeConnection.IsDamaged(error))
            {
                if (storeConnection.PrepareRetry(error)) continue;
                Log.WriteError($"Cannot commit a transaction: {error.Message}");
                if (batch.Count > 1)
                {
                    // One request may be the cause: process each alone, so that the others succeed.
                    foreach (var request in batch) ProcessBatch(request);
                    return;
                }
                answers.Clear();
                // Undo a sign-in that could not be saved.
                if (batch[0].UserId is { } previousUserId) batch[0].Session.UserId = previousUserId;
                if (batch[0].Message is { } message)
                    answers.Add((batch[0].Session, RequestHandler.CreateError(message, "The cloud cannot do this now")));
                break;
            }
        }
        mayHaveWritten = true;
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
