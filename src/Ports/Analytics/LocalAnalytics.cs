using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Writes each event as one line of JSON into a file of the player's own; it starts anew when it has grown large.</summary>
public sealed class LocalAnalytics(string path) : IAnalytics
{
    const long LargestFile = 4 * 1024 * 1024;

    static readonly JsonSerializerOptions format = new() { NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals };

    readonly Game game = Game.Current;
    StreamWriter? lines;
    bool isBroken;

    public void Log(string name, params ReadOnlySpan<(string Key, object? Value)> parameters)
    {
        var fields = new Dictionary<string, object?> { ["event"] = name, ["time"] = game.Time.GetUtcNow().ToString("O") };
        foreach (var (key, value) in parameters) fields[key] = value;
        Write(JsonSerializer.Serialize(fields, format));
    }

    public void SetUser(string id) => Log("user", ("id", id));
    public void SetProperty(string name, string value) => Log("property", (name, value));
    public void SetCrashKey(string key, string value) => Log("crash_key", (key, value));

    /// <summary>Notes are not worth a broken game: the first failure ends them.</summary>
    void Write(string line)
    {
        if (isBroken) return;
        try
        {
            lines ??= Open();
            lines.WriteLine(line);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            isBroken = true;
            Engine.Log.Warn($"Events are no longer noted: {error.Message}");
        }
    }

    StreamWriter Open()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var isLarge = File.Exists(path) && new FileInfo(path).Length > LargestFile;
        // Two windows of one player may write side by side.
        var file = new FileStream(path, isLarge ? FileMode.Create : FileMode.Append, FileAccess.Write, FileShare.ReadWrite);
        return new(file) { AutoFlush = true };
    }
}
