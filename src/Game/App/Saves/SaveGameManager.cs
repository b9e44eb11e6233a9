using System.Text;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.App;

/// <summary>Saves blocks of values with their own serialization. Each block is one stored text.</summary>
public sealed class SaveGameManager(DataFolder folder)
{
    const string LegacyFile = "jfqxbmnhutwgeiulrxfmbjcfeav";

    readonly Dictionary<string, ISaveData> blocks = [];
    bool isLoaded;

    public static SaveGameManager I => Game.Current.Get(() => new SaveGameManager(Game.Current.Get<DataFolder>()));

    /// <summary>Adds a block. If the others were already loaded, it is loaded at once.</summary>
    public void RegisterMandatoryData(string name, ISaveData block)
    {
        blocks[name] = block;
        if (isLoaded) Load(name, block);
    }

    /// <summary>Loads all blocks. Before this, <see cref="Save"/> does nothing.</summary>
    public void Load()
    {
        ImportLegacyFile();
        isLoaded = true;
        foreach (var (name, block) in blocks) Load(name, block);
    }

    /// <summary>Saves changed blocks. Returns whether everything was written to the disk.</summary>
    public bool Save()
    {
        if (!isLoaded) return false;
        foreach (var (name, block) in blocks)
        {
            if (!block.DataChanged) continue;
            GetStoredText(name).Value = block.GetData();
            block.DataChanged = false;
        }
        return Storage.I.Save();
    }

    static Stored<string> GetStoredText(string name) => new($"save/{name}", "", StorageScope.Device);

    static void Load(string name, ISaveData block)
    {
        var text = GetStoredText(name).Value;
        try
        {
            block.SetData(text);
        }
        catch (Exception error)
        {
            Log.Error($"Cannot read the save block \"{name}\", its text is now stored as \"{name}~\": {error.Message}");
            GetStoredText(name + "~").Value = text;
            block.SetData("");
        }
    }

    /// <summary>Imports the file in which earlier versions stored the blocks, encrypted with the device's ID.</summary>
    void ImportLegacyFile()
    {
        var file = new SafeFile(folder.GetPath(LegacyFile)) { BackupPath = folder.GetPath("_" + LegacyFile) };
        foreach (var (name, text) in file.Read(Parse) ?? [])
            if (!GetStoredText(name).Exists) GetStoredText(name).Value = text;
    }

    /// <summary>Decrypts and parses the file, which contains a list of names and a list of texts.</summary>
    List<(string Name, string Text)> Parse(byte[] bytes)
    {
        var key = Encoding.UTF8.GetBytes(folder.DeviceId);
        for (var i = 0; i < bytes.Length; i++) bytes[i] ^= key[i % key.Length];
        using var content = JsonDocument.Parse(bytes);
        var texts = content.RootElement.GetProperty("_values").EnumerateArray().Select(text => text.GetString() ?? "");
        return [.. content.RootElement.GetProperty("_keys").EnumerateArray().Select(name => name.GetString()!).Zip(texts)];
    }
}
