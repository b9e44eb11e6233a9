using System.Text.Json;
using System.Text.Json.Serialization;
using Trillium.Engine;

namespace Trillium.App;

/// <summary>Copies of the player's progress, to which those who test the game go back by name.</summary>
public static class SavePresets
{
    const string Folder = "SavePresets", Prefix = "savePreset_";
    const int LongestName = 40, LargestFile = 4 * 1024 * 1024;

    static string Directory => Game.Current.Get<DataFolder>().File(Folder);

    public static IEnumerable<string> GetAllSaveNames() => new DirectoryInfo(Directory) is { Exists: true } folder
        ? folder.EnumerateFiles(Prefix + "*").Select(file => file.Name[Prefix.Length..]).Where(IsName).Order()
        : [];

    public static void CreateSave(string name)
    {
        if (GetPresetPath(name) is not { } path) return;
        var content = JsonSerializer.SerializeToUtf8Bytes(Storage.I.AccountValues, PresetJson.Default.DictionaryStringString);
        Guard.Try("A preset", () => new SafeFile(path).Write(content));
    }

    /// <summary>The game is built anew with what is read.</summary>
    public static void LoadSave(string name)
    {
        if (GetPresetPath(name) is not { } path || new FileInfo(path) is not { Exists: true, Length: <= LargestFile }) return;
        if (new SafeFile(path).Read(Parse) is { } values) GameData.TakeAccount(values);
    }

    public static void RemoveSave(string name)
    {
        if (GetPresetPath(name) is { } path && File.Exists(path)) File.Delete(path);
    }

    /// <summary>Null for a name that could lead out of the folder.</summary>
    public static string? GetPresetPath(string name) => IsName(name) ? Path.Combine(Directory, Prefix + name) : null;

    /// <summary>Null where any value is none.</summary>
    static Dictionary<string, string>? Parse(byte[] content) =>
        JsonSerializer.Deserialize(content, PresetJson.Default.DictionaryStringString) is { } values && !values.ContainsValue(null!) ? values : null;

    static bool IsName(string name) =>
        name.Length is > 0 and <= LongestName && name.All(letter => char.IsLetterOrDigit(letter) || letter is '-' or '_' or ' ');
}

[JsonSerializable(typeof(Dictionary<string, string>))]
sealed partial class PresetJson : JsonSerializerContext;
