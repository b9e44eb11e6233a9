using System.Buffers;
using System.Text;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Reads settings from files with one JSON object each; later files override earlier ones. Values other than strings are returned as
/// JSON.</summary>
public sealed class ConfigurationFile(params string[] paths) : IRemoteConfiguration
{
    /// <summary>The settings in each file by key, in the order of the paths.</summary>
    Dictionary<string, string>[] files = [];

    /// <summary>The campaign file, which can override a few settings; null for none.</summary>
    public CampaignFile? Campaign { get; init; }

    public void Fetch(Action<bool> onFetched)
    {
        var isComplete = ReadAll(out var newFiles);
        Callback.Post(() =>
        {
            files = newFiles;
            onFetched(isComplete);
        });
    }

    /// <summary>Reads the files immediately, for settings that are needed before the game starts.</summary>
    public void Load() => ReadAll(out files);

    public string? Get(string key) => GetAll(key).FirstOrDefault();

    public IEnumerable<string> GetAll(string key) =>
        files.Reverse().Select(file => file.GetValueOrDefault(key)).Prepend(Campaign?.GetSetting(key)).OfType<string>();

    /// <summary>Returns false if an existing file cannot be read.</summary>
    bool ReadAll(out Dictionary<string, string>[] values)
    {
        var results = paths.Where(File.Exists).Select(Read).ToArray();
        values = [.. results.OfType<Dictionary<string, string>>()];
        return values.Length == results.Length;
    }

    /// <summary>Returns null if the file cannot be read.</summary>
    internal static Dictionary<string, string>? Read(string path)
    {
        try
        {
            return Parse(File.ReadAllText(path));
        }
        catch (Exception error) when (error is JsonException or IOException or InvalidOperationException or UnauthorizedAccessException)
        {
            Log.Warn($"{Path.GetFileName(path)} is left out: {error.Message}");
            return null;
        }
    }

    static Dictionary<string, string> Parse(string text)
    {
        using var document = JsonDocument.Parse(text, ConfigLoader.LenientOptions);
        var values = new Dictionary<string, string>();
        foreach (var entry in document.RootElement.EnumerateObject())
            if (entry.Value.ValueKind != JsonValueKind.Null)
                values[entry.Name] = entry.Value.ValueKind == JsonValueKind.String ? entry.Value.GetString()! : ToJson(entry.Value);
        return values;
    }

    static string ToJson(JsonElement value)
    {
        var text = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(text)) value.WriteTo(writer);
        return Encoding.UTF8.GetString(text.WrittenSpan);
    }
}
