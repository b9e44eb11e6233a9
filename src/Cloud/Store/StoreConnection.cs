using System.Data.Common;
using System.Security.Cryptography;

namespace Trillium.Cloud;

/// <summary>The store of a database that comes, goes and breaks.</summary>
/// <param name="prepare">Makes a store ready that was opened just now.</param>
/// <param name="end">Nobody waits for the database any longer.</param>
sealed class StoreConnection(Database database, TimeProvider time, Action<Store> prepare, Action<string> log, CancellationToken end) : IDisposable
{
    static readonly TimeSpan tryPause = TimeSpan.FromSeconds(10), shortPause = TimeSpan.FromSeconds(1);

    Store? store;
    DateTimeOffset nextTry, nextTrial;
    bool isDamaged, canWrite;

    /// <summary>There is one only while <see cref="IsOpen"/>.</summary>
    public Store Store => store!;

    public bool IsOpen => store is not null;

    /// <summary>The database has hung up, as when it starts anew.</summary>
    public bool IsLost => store is { IsConnected: false };

    /// <summary>Throws when that cannot be done.</summary>
    public void Open()
    {
        store = new(database, time);
        prepare(store);
    }

    /// <summary>Opens it if that can be done. Who asks again and again makes it try only now and then.</summary>
    public bool TryOpen()
    {
        while (time.GetUtcNow() >= nextTry)
        {
            var isFresh = isDamaged;
            try
            {
                if (isDamaged) database.BeginAnew();
                isDamaged = false;
                Open();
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
        return false;
    }

    /// <summary>Waits until a lost database is back. False when the cloud ends first.</summary>
    public bool Reopen()
    {
        log("The cloud has lost its database, and tries to find it again");
        Store.Dispose();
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
                end.WaitHandle.WaitOne(shortPause);
            }
        }
        return false;
    }

    /// <summary>Does something in a commit of its own. False when it went wrong: players must not wait for that.</summary>
    public bool Keep(Action duty)
    {
        try
        {
            Store.Begin();
            duty();
            Store.Commit();
            return true;
        }
        catch (Exception error) when (!database.IsDamaged(error))
        {
            Undo();
            log($"The cloud could not tidy up: {(error is DbException ? error.Message : error)}");
            return false;
        }
    }

    /// <summary>Whether a document of this length can be written. It is tried, since a full disk gives no other sign; whoever asks again within a
    /// second hears the same.</summary>
    public bool CanWrite(int length)
    {
        if (time.GetUtcNow() < nextTrial) return canWrite;
        nextTrial = time.GetUtcNow() + shortPause;
        return canWrite = Keep(() => Store.Write(new(Collections.State, "trial"), new() { ["text"] = RandomNumberGenerator.GetHexString(length) }));
    }

    /// <summary>After a commit that failed: whether the same once more will do.</summary>
    public bool CanRepeat(Exception error)
    {
        Undo();
        return database.IsBusy(error) || (IsLost && Reopen());
    }

    public bool IsDamaged(Exception error) => database.IsDamaged(error);

    /// <summary>After whatever else went wrong. False when the database is damaged, and somebody has to bring back what was lost.</summary>
    public bool Recover(Exception error)
    {
        Undo();
        if (IsLost) return true;
        isDamaged = database.IsDamaged(error);
        log(isDamaged ? $"The cloud's file is damaged: {error.Message}" : $"The cloud stumbled: {error}");
        if (isDamaged) Close();
        if (isDamaged && !database.CanBeginAnew) return false;
        end.WaitHandle.WaitOne(shortPause);
        return true;
    }

    public void Dispose() => store?.Dispose();

    void Close()
    {
        store?.Dispose();
        store = null;
        nextTry = default;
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
}
