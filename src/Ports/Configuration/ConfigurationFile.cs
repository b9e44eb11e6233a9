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
    Dictionary<string, string>[] settingsByFile = [];

    /// <summary>The campaign file, which can override a few settings; null for none.</summary>
    public CampaignFile? CampaignFile { get; init; }

    public IEnumerable<string> Keys => settingsByFile.SelectMany(settings => settings.Keys).Distinct();

    public void Fetch(Action<bool> onFetched)
    {
        var isComplete = ReadAll(out var newSettings);
        Callback.Post(() =>
        {
            settingsByFile = newSettings;
            onFetched(isComplete);
        });
    }

    /// <summary>Reads the files immediately, for settings that are needed before the game starts.</summary>
    public void Load() => ReadAll(out settingsByFile);

    public string? Get(string key) => GetAll(key).FirstOrDefault();

    public IEnumerable<string> GetAll(string key) =>
        settingsByFile.Reverse().Select(settings => settings.GetValueOrDefault(key)).Prepend(CampaignFile?.GetSetting(key)).OfType<string>();

    /// <summary>Returns false if an existing file cannot be read.</summary>
    bool ReadAll(out Dictionary<string, string>[] settings)
    {
        foreach (var path in paths) WarnMisplaced(path);
        var results = paths.Where(File.Exists).Select(Read).ToArray();
        settings = [.. results.OfType<Dictionary<string, string>>()];
        return settings.Length == results.Length;
    }

    /// <summary>Returns null if the file cannot be read.</summary>
    internal static Dictionary<string, string>? Read(string path)
    {
        try
        {
            return Parse(File.ReadAllText(path), GetDisplayName(path));
        }
        catch (Exception error) when (error is JsonException or IOException or InvalidOperationException or UnauthorizedAccessException)
        {
            FirebaseRemoteConfigMgr.WarnOnce($"Ignored all settings in {GetDisplayName(path)}: {ConfigLoader.DescribeError(error)}");
            return null;
        }
    }

    /// <summary>Logs files that are probably meant to be this one: in the folder above, with the ending that editors on Windows add, or,
    /// if this one is missing, in the folders of other players.</summary>
    static void WarnMisplaced(string path)
    {
        var (fileName, parentFolder) = (Path.GetFileName(path), Path.GetFullPath(Path.Combine(Content.RestorePath(path), "../..")));
        // The options skip folders that this user may not read.
        var playerFolders = File.Exists(path) || !Directory.Exists(parentFolder) ? []
            : Directory.GetDirectories(parentFolder, "player*", new EnumerationOptions());
        foreach (var candidate in playerFolders.Append(parentFolder).Select(folder => Path.Combine(folder, fileName)).Append(path + ".txt"))
            if (File.Exists(candidate))
                FirebaseRemoteConfigMgr.WarnOnce($"Ignored {candidate}: the game reads {GetDisplayName(path)} for this player.");
    }

    static string GetDisplayName(string path) => path.Replace(Content.Folder, "assets");

    static Dictionary<string, string> Parse(string text, string fileName)
    {
        using var document = JsonDocument.Parse(text, ConfigLoader.LenientOptions);
        var values = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var entry in document.RootElement.EnumerateObject())
        {
            if (values.Remove(entry.Name)) FirebaseRemoteConfigMgr.WarnRepeated(entry.Name, fileName);
            if (entry.Value.ValueKind != JsonValueKind.Null)
                values[entry.Name] = entry.Value.ValueKind == JsonValueKind.String ? entry.Value.GetString()! : ToJson(entry.Value);
        }
        return values;
    }

    static string ToJson(JsonElement value)
    {
        var buffer = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(buffer)) value.WriteTo(writer);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }
}
