using System.Buffers;
using System.Text;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Reads settings from files with one JSON object each; later files override earlier ones. Values other than strings are returned as JSON
/// without comments. Null counts as not set.</summary>
public sealed class ConfigurationFile(params string[] paths) : IRemoteConfiguration
{
    /// <summary>In the order of the paths.</summary>
    Dictionary<string, string>[] files = [];

    /// <summary>Overrides some settings of all files.</summary>
    public CampaignFile? Campaign { get; init; }

    public void Fetch(Action<bool> onFetched)
    {
        var isComplete = Read(out var read);
        Callback.Post(() =>
        {
            files = read;
            onFetched(isComplete);
        });
    }

    /// <summary>Reads the files immediately, for settings that are needed before the game starts.</summary>
    public void Load() => Read(out files);

    public string? Get(string key) => GetAll(key).FirstOrDefault();

    public IEnumerable<string> GetAll(string key) =>
        files.Reverse().Select(file => file.GetValueOrDefault(key)).Prepend(Campaign?.GetSetting(key)).OfType<string>();

    bool Read(out Dictionary<string, string>[] values)
    {
        var read = paths.Where(File.Exists).Select(Read).ToArray();
        values = [.. read.OfType<Dictionary<string, string>>()];
        return values.Length == read.Length;
    }

    /// <summary>Returns null and logs a warning if the file cannot be read.</summary>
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
        using var document = JsonDocument.Parse(text, ConfigLoader.Lenient);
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
