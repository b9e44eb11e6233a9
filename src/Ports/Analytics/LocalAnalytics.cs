using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json.Nodes;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Writes each event as one line of JSON into a file of the player's own; it starts anew when it has grown large.
/// The game only hands its notes over: the JSON and the disk are another thread's work.</summary>
public sealed class LocalAnalytics : IAnalytics
{
    const long LargestFile = 4 * 1024 * 1024;

    readonly string path;
    readonly Game game = Game.Current;
    readonly ConcurrentQueue<Note> notes = new();
    readonly Lock file = new();
    bool isBroken;

    sealed record Note(string Event, DateTimeOffset Time, (string Key, object? Value)[] Parameters);

    public LocalAnalytics(string path)
    {
        this.path = path;
        // The worker is awake before the first event, which must not wait for it.
        Task.Run(Flush);
        game.Paused += isAside =>
        {
            if (isAside) Flush();
        };
    }

    public void Log(string name, params (string Key, object? Value)[] parameters)
    {
        notes.Enqueue(new(name, game.Time.GetUtcNow(), parameters));
        Task.Run(Flush);
    }

    public void SetUser(string id) => Log("user", ("id", id));
    public void SetProperty(string name, string value) => Log("property", (name, value));
    public void SetCrashKey(string key, string value) => Log("crash_key", (key, value));

    public void Forget()
    {
        lock (file)
        {
            notes.Clear();
            try
            {
                File.Delete(path);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Engine.Log.Error($"The notes cannot be deleted: {error.Message}");
            }
        }
    }

    /// <summary>Writes what was noted so far, in its order. The file stays open no longer than that: some systems delete none that somebody
    /// holds, be it a game that was left in this process. Notes are not worth a broken game: the first failure ends them.</summary>
    public void Flush()
    {
        lock (file)
        {
            if (isBroken) notes.Clear();
            if (notes.IsEmpty) return;
            try
            {
                using var lines = Open();
                while (notes.TryDequeue(out var note)) lines.WriteLine(Line(note));
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                isBroken = true;
                game.Post(() => Engine.Log.Warn($"Events are no longer noted: {error.Message}"));
            }
        }
    }

    static string Line(Note note)
    {
        var line = new JsonObject { ["event"] = note.Event, ["time"] = note.Time.UtcDateTime.ToString("O") };
        foreach (var (key, value) in note.Parameters) line[key] = Json(value);
        return line.ToJsonString();
    }

    /// <summary>What JSON has no form for, such as an infinite number, becomes a text.</summary>
    static JsonNode? Json(object? value) => value switch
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
        var isLarge = File.Exists(path) && new FileInfo(path).Length > LargestFile;
        return new(new FileStream(path, isLarge ? FileMode.Create : FileMode.Append, FileAccess.Write, FileShare.ReadWrite));
    }
}
