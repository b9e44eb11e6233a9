using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;

namespace Trillium.App;

/// <summary>Named copies of the player's progress, for testers.</summary>
public static class SavePresets
{
    const string Folder = "SavePresets", Prefix = "savePreset_";
    const int MaxNameLength = 40, MaxFileSize = 4 * 1024 * 1024;

    static string FolderPath => Game.Current.Get<DataFolder>().GetPath(Folder);

    public static IEnumerable<string> GetAllSaveNames() => new DirectoryInfo(FolderPath) is { Exists: true } folder
        ? folder.EnumerateFiles(Prefix + "*").Select(file => file.Name[Prefix.Length..]).Where(IsValidName).Order()
        : [];

    public static void CreateSave(string name)
    {
        if (GetPresetPath(name) is not { } path) return;
        var content = JsonSerializer.SerializeToUtf8Bytes(Storage.I.AccountValues, PresetJson.Default.DictionaryStringString);
        SafeCall.Try("Saving a preset", () => new SafeFile(path).Write(content));
    }

    /// <summary>Replaces the player's progress by a saved copy, and restarts the game.</summary>
    public static void LoadSave(string name)
    {
        if (GetPresetPath(name) is not { } path || new FileInfo(path) is not { Exists: true, Length: <= MaxFileSize }) return;
        if (new SafeFile(path).Read(Parse) is { } values) GameData.ReplaceProgress(values);
    }

    public static void RemoveSave(string name)
    {
        if (GetPresetPath(name) is { } path && File.Exists(path)) File.Delete(path);
    }

    /// <summary>Returns the path of a copy. Null for an invalid name, which could lead out of the folder.</summary>
    public static string? GetPresetPath(string name) => IsValidName(name) ? Path.Combine(FolderPath, Prefix + name) : null;

    static Dictionary<string, string>? Parse(byte[] content) =>
        JsonSerializer.Deserialize(content, PresetJson.Default.DictionaryStringString) is { } values && !values.ContainsValue(null!) ? values : null;

    static bool IsValidName(string name) =>
        name.Length is > 0 and <= MaxNameLength && name.All(letter => char.IsLetterOrDigit(letter) || letter is '-' or '_' or ' ');
}

[JsonSerializable(typeof(Dictionary<string, string>))]
sealed partial class PresetJson : JsonSerializerContext;
