using System.Buffers;
using System.Text;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Settings from files with one JSON object each; later files win. Values that are not texts are taken as their JSON, without the
/// notes in it, and null as if nobody had set the key.</summary>
public sealed class ConfigurationFile(params string[] paths) : IRemoteConfiguration
{
    /// <summary>From the first file to the last.</summary>
    Dictionary<string, string>[] files = [];

    /// <summary>Has the last word where it has one.</summary>
    public CampaignFile? Campaign { get; init; }

    public void Fetch(Action<bool> fetched)
    {
        var isWhole = Read(out var read);
        Port.Answer(() =>
        {
            files = read;
            fetched(isWhole);
        });
    }

    /// <summary>Reads them at once, for what has to be known before the game begins.</summary>
    public void Load() => Read(out files);

    public string? Get(string key) => GetAll(key).FirstOrDefault();

    public IEnumerable<string> GetAll(string key) =>
        files.Reverse().Select(file => file.GetValueOrDefault(key)).Prepend(Campaign?.Setting(key)).OfType<string>();

    bool Read(out Dictionary<string, string>[] values)
    {
        var read = paths.Where(File.Exists).Select(Read).ToArray();
        values = [.. read.OfType<Dictionary<string, string>>()];
        return values.Length == read.Length;
    }

    /// <summary>Null, and a line in the log, for a file that cannot be read.</summary>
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
                values[entry.Name] = entry.Value.ValueKind == JsonValueKind.String ? entry.Value.GetString()! : Clean(entry.Value);
        return values;
    }

    static string Clean(JsonElement value)
    {
        var text = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(text)) value.WriteTo(writer);
        return Encoding.UTF8.GetString(text.WrittenSpan);
    }
}
