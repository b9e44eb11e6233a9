using System.Data.Common;
using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>Opens the store, and opens it again when the database restarts or its file is damaged.</summary>
/// <param name="initialize">Prepares a store that was just opened.</param>
/// <param name="shutdown">Ends all waiting for the database.</param>
sealed class StoreConnection(Database database, TimeProvider time, Action<Store> initialize, CloudLog log, CancellationToken shutdown)
    : IDisposable
{
    static readonly TimeSpan openRetryInterval = TimeSpan.FromSeconds(10), reconnectInterval = TimeSpan.FromSeconds(1);

    Store? store;
    DateTimeOffset nextOpenAttempt, nextWriteCheck;
    bool isDamaged, canWrite;

    /// <summary>Use it only while <see cref="IsOpen"/> is true.</summary>
    public Store Store => store!;

    public bool IsOpen => store is not null;

    /// <summary>Whether the database has closed the connection, as it does when it restarts.</summary>
    public bool IsLost => store is { IsConnected: false };

    /// <summary>Throws if the database cannot be opened.</summary>
    public void Open()
    {
        store = new(database, time);
        initialize(store);
    }

    /// <summary>Tries to open the store, but not more often than every <see cref="openRetryInterval"/>.</summary>
    public bool TryOpen()
    {
        while (time.GetUtcNow() >= nextOpenAttempt)
        {
            var isReplacement = isDamaged;
            try
            {
                if (isDamaged) database.ReplaceDamaged();
                isDamaged = false;
                Open();
                return true;
            }
            catch (Exception error) when (error is DbException or IOException or UnauthorizedAccessException)
            {
                log.WriteError($"Cannot open the database, trying again: {error.Message}");
                Close();
                isDamaged = database.CanReplaceDamaged && database.IsDamaged(error);
                // Replace a damaged database at once. Wait if the new one fails as well.
                nextOpenAttempt = isDamaged && !isReplacement ? default : time.GetUtcNow() + openRetryInterval;
            }
        }
        return false;
    }

    /// <summary>Waits until the database accepts connections again. False if the host shuts down first.</summary>
    public bool Reopen()
    {
        log.Write("Lost the connection to the database, reconnecting");
        Store.Dispose();
        while (!shutdown.IsCancellationRequested)
        {
            try
            {
                store = new(database, time);
                log.Write("Connected to the database again");
                return true;
            }
            // A database that is starting fails with many different exceptions.
            catch (Exception error) when (!database.IsDamaged(error))
            {
                shutdown.WaitHandle.WaitOne(reconnectInterval);
            }
        }
        return false;
    }

    /// <summary>Runs background work in a transaction of its own. On failure it is not repeated, because players would have to wait.</summary>
    public bool TryInTransaction(Action work)
    {
        try
        {
            Store.Begin();
            work();
            Store.Commit();
            return true;
        }
        catch (Exception error) when (!database.IsDamaged(error))
        {
            Rollback();
            log.WriteError($"Background work failed: {(error is DbException ? error.Message : error)}");
            return false;
        }
    }

    /// <summary>Whether a document of this length can be written. Writes one to find out, because a full disk gives no other sign; the result is
    /// valid for one second.</summary>
    public bool CanWrite(int length)
    {
        if (time.GetUtcNow() < nextWriteCheck) return canWrite;
        nextWriteCheck = time.GetUtcNow() + reconnectInterval;
        return canWrite = TryInTransaction(() =>
            Store.Write(new(Collections.State, "trial"), new() { ["text"] = RandomNumberGenerator.GetHexString(length) }));
    }

    /// <summary>Rolls back a failed transaction. True if it can be tried again, after a lock conflict or a lost connection.</summary>
    public bool CanRetry(Exception error)
    {
        Rollback();
        return database.IsLockConflict(error) || (IsLost && Reopen());
    }

    public bool IsDamaged(Exception error) => database.IsDamaged(error);

    /// <summary>Cleans up after any other exception. False if the database is damaged and an administrator has to restore it.</summary>
    public bool Recover(Exception error)
    {
        Rollback();
        if (IsLost) return true;
        isDamaged = database.IsDamaged(error);
        log.WriteError(isDamaged ? $"Cannot use the database: {database.Describe(error)}" : $"Unexpected error: {error}");
        if (isDamaged) Close();
        if (isDamaged && !database.CanReplaceDamaged) return false;
        shutdown.WaitHandle.WaitOne(reconnectInterval);
        return true;
    }

    public void Dispose() => store?.Dispose();

    void Close()
    {
        store?.Dispose();
        store = null;
        nextOpenAttempt = default;
    }

    void Rollback()
    {
        try
        {
            store?.Rollback();
        }
        catch (Exception error) when (error is DbException or InvalidOperationException)
        {
            // The database has already rolled back.
        }
    }
}
