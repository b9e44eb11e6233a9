using System.Text.Json;
using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Settings from files with one JSON object each; later files win. Values that are not texts are taken as their JSON,
/// and null as if nobody had set the key.</summary>
public sealed class ConfigurationFile(params string[] paths) : IRemoteConfiguration
{
    static readonly JsonDocumentOptions format = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    Dictionary<string, string> values = [];

    public void Fetch(Action<bool> fetched)
    {
        var isWhole = true;
        var read = new Dictionary<string, string>();
        foreach (var path in paths.Where(File.Exists))
        {
            try
            {
                foreach (var (key, value) in Parse(File.ReadAllText(path))) read[key] = value;
            }
            catch (Exception error) when (error is JsonException or IOException or InvalidOperationException or UnauthorizedAccessException)
            {
                isWhole = false;
                Log.Warn($"{Path.GetFileName(path)} is left out: {error.Message}");
            }
        }
        Port.Answer(() =>
        {
            values = read;
            fetched(isWhole);
        });
    }

    public string? Get(string key) => values.GetValueOrDefault(key);

    static Dictionary<string, string> Parse(string text)
    {
        using var document = JsonDocument.Parse(text, format);
        var values = new Dictionary<string, string>();
        foreach (var entry in document.RootElement.EnumerateObject())
            if (entry.Value.ValueKind != JsonValueKind.Null)
                values[entry.Name] = entry.Value.ValueKind == JsonValueKind.String ? entry.Value.GetString()! : entry.Value.GetRawText();
        return values;
    }
}
