using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Keeps a player's folder for one window. The system opens the lock when the program ends, however it ends.</summary>
public sealed class PlayerLock : IDisposable
{
    const int Anyone = -1;

    readonly string call;
    FileStream? file;

    PlayerLock(DataFolder folder) => call = folder.File("call");

    /// <summary>What the start that has called was for.</summary>
    public string CalledFor { get; private set; } = "";

    /// <summary>Null when another window has the folder: that one is called, and comes forward. One that is just closing does not, so it is
    /// waited for. Where nothing can be written there is nothing to protect, and the window opens.</summary>
    /// <param name="patience">How many seconds the other window has for an answer.</param>
    public static PlayerLock? Take(DataFolder folder, string purpose = "", double patience = 4)
    {
        var taken = new PlayerLock(folder);
        var start = Stopwatch.GetTimestamp();
        try
        {
            Directory.CreateDirectory(folder.Path);
            for (var isFirst = true; !taken.TryLock(folder.File("lock")); isFirst = false)
            {
                if (isFirst) taken.Call(purpose);
                else if (!File.Exists(taken.call) || Stopwatch.GetElapsedTime(start).TotalSeconds >= patience) return null;
                else Thread.Sleep(20);
            }
            taken.IsCalled();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The player's folder cannot be locked: {error.Message}");
        }
        return taken;
    }

    /// <summary>Whether another start has called since this was last asked. Cheap enough for every frame.</summary>
    public bool IsCalled()
    {
        if (!File.Exists(call)) return false;
        try
        {
            CalledFor = File.ReadAllText(call);
            File.Delete(call);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public void Dispose() => file?.Dispose();

    bool TryLock(string path)
    {
        try
        {
            file = new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return true;
        }
        catch (IOException error) when (IsSharingViolation(error))
        {
            return false;
        }
    }

    void Call(string purpose)
    {
        // Windows lets nobody come forward but the program that was started last, and whom that one allows.
        if (OperatingSystem.IsWindows()) AllowSetForegroundWindow(Anyone);
        try
        {
            // The other window may look at any moment, and must not find a call that does not say yet what it is for.
            var fresh = call + ".new";
            File.WriteAllText(fresh, purpose);
            File.Move(fresh, call, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The open window cannot be called: {error.Message}");
        }
    }

    /// <summary>As Linux, Windows and macOS number it.</summary>
    static bool IsSharingViolation(IOException error) => (error.HResult & 0xffff) is 11 or 32 or 35;

    [DllImport("user32")]
    static extern bool AllowSetForegroundWindow(int process);
}
