using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Lets only one window use a player's folder. The operating system releases the lock even after a crash.</summary>
public sealed class PlayerLock : IDisposable
{
    const int AnyProcess = -1;

    /// <summary>Another process writes this file to request that the window comes to the front.</summary>
    readonly string activationPath;
    FileStream? lockFile;

    PlayerLock(DataFolder folder) => activationPath = folder.GetPath("call");

    /// <summary>The purpose passed to <see cref="TryAcquire"/> by the last process that asked this window to come to the front. Can be
    /// empty.</summary>
    public string ActivationPurpose { get; private set; } = "";

    /// <summary>Returns null if another window uses the folder, and asks it to come to the front. If that window is closing instead, waits up to
    /// <paramref name="timeout"/> seconds for the lock.</summary>
    public static PlayerLock? TryAcquire(DataFolder folder, string purpose = "", double timeout = 4)
    {
        var playerLock = new PlayerLock(folder);
        var start = Stopwatch.GetTimestamp();
        try
        {
            Directory.CreateDirectory(folder.Path);
            for (var isFirst = true; !playerLock.TryLock(folder.GetPath("lock")); isFirst = false)
            {
                if (isFirst) playerLock.RequestActivation(purpose);
                else if (!File.Exists(playerLock.activationPath) || Stopwatch.GetElapsedTime(start).TotalSeconds >= timeout) return null;
                else Thread.Sleep(20);
            }
            playerLock.TakeActivationRequest();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Return an object without a lock, so that the game can still start.
            Log.Warn($"The player's folder cannot be locked: {error.Message}");
        }
        return playerLock;
    }

    /// <summary>Returns whether another process has asked this window to come to the front since the last call.</summary>
    public bool TakeActivationRequest()
    {
        if (!File.Exists(activationPath)) return false;
        try
        {
            ActivationPurpose = File.ReadAllText(activationPath);
            File.Delete(activationPath);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Dispose() => lockFile?.Dispose();

    bool TryLock(string path)
    {
        try
        {
            lockFile = new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return true;
        }
        catch (IOException error) when (IsSharingViolation(error))
        {
            return false;
        }
    }

    void RequestActivation(string purpose)
    {
        // On Windows, the open window can come to the front only if this process allows it.
        if (OperatingSystem.IsWindows()) AllowSetForegroundWindow(AnyProcess);
        try
        {
            // Write and rename: the other window must not read an incomplete file.
            var temporaryPath = activationPath + ".new";
            File.WriteAllText(temporaryPath, purpose);
            File.Move(temporaryPath, activationPath, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"Cannot ask the open window to come to the front: {error.Message}");
        }
    }

    /// <summary>Compares with the error codes of Linux and Windows.</summary>
    static bool IsSharingViolation(IOException error) => (error.HResult & 0xffff) is 11 or 32;

    [DllImport("user32")]
    static extern bool AllowSetForegroundWindow(int processId);
}
