using System.Data.Common;
using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>Opens the store, and opens it again after the database has restarted. Replaces a damaged database if that is allowed.</summary>
/// <param name="initialize">Called by <see cref="Open"/> to prepare the store, but not after a reconnect.</param>
/// <param name="shutdown">Cancelled when the host shuts down.</param>
sealed class StoreConnection(Database database, TimeProvider time, Action<Store> initialize, CloudLog log, CancellationToken shutdown)
    : IDisposable
{
    static readonly TimeSpan openRetryInterval = TimeSpan.FromSeconds(10), retryInterval = TimeSpan.FromSeconds(1);

    Store? store;
    DateTimeOffset lastFailedOpening, lastWriteCheck;
    bool isDamaged, canWrite;

    /// <summary>Valid only while <see cref="IsOpen"/> is true.</summary>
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

    /// <summary>Tries to open the store, unless an attempt has failed recently. Replaces a damaged database if that is allowed.</summary>
    public bool TryOpen()
    {
        while (!time.IsRecent(lastFailedOpening, openRetryInterval))
        {
            var isReplacingDamaged = isDamaged;
            try
            {
                if (isDamaged) database.MoveDamagedAway();
                isDamaged = false;
                Open();
                return true;
            }
            catch (Exception error) when (error is DbException or IOException or UnauthorizedAccessException)
            {
                log.WriteError($"Cannot open the database, trying again: {database.Describe(error)}");
                Close();
                isDamaged = database.CanReplaceDamaged && database.IsDamaged(error);
                // Replace a damaged database at once. Wait if the new one fails as well.
                lastFailedOpening = isDamaged && !isReplacingDamaged ? default : time.GetUtcNow();
            }
        }
        return false;
    }

    /// <summary>Connects to the database again, and retries until that succeeds. False if the host shuts down first.</summary>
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
                // It may not come back by itself, for example if its password was changed.
                log.WriteError($"Cannot open the database, trying again: {error.Message}");
                shutdown.WaitHandle.WaitOne(retryInterval);
            }
        }
        return false;
    }

    /// <summary>Runs background work in a transaction of its own. False if it fails: a retry would delay players. Throws if the database is
    /// damaged.</summary>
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
            log.WriteError($"Background work failed: {(error is DbException ? database.Describe(error) : error)}");
            return false;
        }
    }

    /// <summary>Whether a document of this length can be written. Tries it at most once a second, and otherwise returns the last result.</summary>
    public bool CheckWritable(int length)
    {
        if (time.IsRecent(lastWriteCheck, retryInterval)) return canWrite;
        lastWriteCheck = time.GetUtcNow();
        var path = new DocumentPath(Collections.HostState, "trial");
        // Delete the document again: otherwise the next one could take its place on a full disk.
        return canWrite = TryInTransaction(() => Store.Write(path, new() { ["text"] = RandomNumberGenerator.GetHexString(length) }))
            && TryInTransaction(() => Store.Delete(path));
    }

    /// <summary>Rolls back a failed transaction, and reconnects if the connection was lost. True if the transaction can be tried again.</summary>
    public bool PrepareRetry(Exception error)
    {
        Rollback();
        return database.IsLockConflict(error) || (IsLost && Reopen());
    }

    public bool IsDamaged(Exception error) => database.IsDamaged(error);

    /// <summary>Prepares the next round of work after an unexpected exception. False if an administrator has to restore the database.</summary>
    public bool Recover(Exception error)
    {
        Rollback();
        if (IsLost) return true;
        isDamaged = database.IsDamaged(error);
        log.WriteError(isDamaged ? $"Cannot use the database: {database.Describe(error)}" : $"Unexpected error: {error}");
        if (isDamaged) Close();
        if (isDamaged && !database.CanReplaceDamaged) return false;
        shutdown.WaitHandle.WaitOne(retryInterval);
        return true;
    }

    public void Dispose() => store?.Dispose();

    void Close()
    {
        store?.Dispose();
        store = null;
        lastFailedOpening = default;
    }

    void Rollback()
    {
        try
        {
            store?.Rollback();
        }
        catch (Exception error) when (error is DbException or InvalidOperationException)
        {
            // There is nothing left to roll back.
        }
    }
}
