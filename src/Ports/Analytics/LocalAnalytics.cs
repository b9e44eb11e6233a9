using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json.Nodes;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Writes each event as a line of JSON to a file of the player. Replaces a file that has become too large.</summary>
public sealed class LocalAnalytics : IAnalytics
{
    const long MaxFileSize = 4 * 1024 * 1024;

    readonly string path;
    readonly Game game = Game.Current;
    readonly ConcurrentQueue<LoggedEvent> events = new();
    readonly Lock fileLock = new();
    /// <summary>Whether writing has failed. No more events are logged then.</summary>
    bool hasFailed;

    sealed record LoggedEvent(string Name, DateTimeOffset Time, (string Key, object? Value)[] Parameters);

    public LocalAnalytics(string path)
    {
        this.path = path;
        // Start the thread pool now, so that logging the first event does not take longer.
        Task.Run(Flush);
        game.Paused += isPaused =>
        {
            if (isPaused) Flush();
        };
    }

    public void Log(string name, params (string Key, object? Value)[] parameters)
    {
        events.Enqueue(new(name, game.Time.GetUtcNow(), parameters));
        Task.Run(Flush);
    }

    public void SetUser(string id) => Log("user", ("id", id));
    public void SetUserProperty(string name, string value) => Log("property", (name, value));
    public void SetCrashInfo(string key, string value) => Log("crash_key", (key, value));

    public void DeleteAll()
    {
        lock (fileLock)
        {
            events.Clear();
            try
            {
                File.Delete(path);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Engine.Log.Error($"Cannot delete the analytics file: {error.Message}");
            }
        }
    }

    /// <summary>Writes the queued events. Closes the file each time, because some systems cannot delete an open file.</summary>
    public void Flush()
    {
        lock (fileLock)
        {
            if (hasFailed) events.Clear();
            if (events.IsEmpty) return;
            try
            {
                using var writer = Open();
                while (events.TryDequeue(out var loggedEvent)) writer.WriteLine(ToJsonLine(loggedEvent));
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                hasFailed = true;
                game.Post(() => Engine.Log.Warn($"Cannot write the analytics file, events are no longer logged: {error.Message}"));
            }
        }
    }

    static string ToJsonLine(LoggedEvent loggedEvent)
    {
        var line = new JsonObject { ["event"] = loggedEvent.Name, ["time"] = loggedEvent.Time.UtcDateTime.ToString("O") };
        foreach (var (key, value) in loggedEvent.Parameters) line[key] = ToJson(value);
        return line.ToJsonString();
    }

    /// <summary>Values of other types, infinity and NaN become strings.</summary>
    static JsonNode? ToJson(object? value) => value switch
    {
        null => null,
        bool flag => flag,
        int number => number,
        long number => number,
        float number when float.IsFinite(number) => number,
        double number when double.IsFinite(number) => number,
        _ => Convert.ToString(value, CultureInfo.InvariantCulture),
    };

    StreamWriter Open()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var isLarge = File.Exists(path) && new FileInfo(path).Length > MaxFileSize;
        return new(new FileStream(path, isLarge ? FileMode.Create : FileMode.Append, FileAccess.Write, FileShare.ReadWrite));
    }
}
