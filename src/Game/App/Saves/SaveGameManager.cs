using System.Text;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.App;

/// <summary>Keeps blocks of values that bring a form of their own: each is one stored text, written together with all other values.</summary>
public sealed class SaveGameManager(DataFolder folder)
{
    const string EarlierFile = "jfqxbmnhutwgeiulrxfmbjcfeav";

    readonly Dictionary<string, ISaveData> blocks = [];
    bool isLoaded;

    public static SaveGameManager I => Game.Current.Get(() => new SaveGameManager(Game.Current.Get<DataFolder>()));

    /// <summary>A block that comes late is handed at once what was kept of it.</summary>
    public void RegisterMandatoryData(string name, ISaveData data)
    {
        blocks[name] = data;
        if (isLoaded) Load(name, data);
    }

    /// <summary>Hands every block what was kept of it. Nothing is saved before.</summary>
    public void Load()
    {
        TakeOverEarlierFile();
        isLoaded = true;
        foreach (var (name, data) in blocks) Load(name, data);
    }

    /// <summary>Keeps what changed; answers whether all of it is safe on the disk now.</summary>
    public bool Save()
    {
        if (!isLoaded) return false;
        foreach (var (name, data) in blocks)
        {
            if (!data.DataChanged) continue;
            Text(name).Value = data.GetData();
            data.DataChanged = false;
        }
        return Storage.I.Save();
    }

    static Stored<string> Text(string name) => new($"save/{name}", "", Fate.Device);

    static void Load(string name, ISaveData data)
    {
        var text = Text(name).Value;
        try
        {
            data.SetData(text);
        }
        catch (Exception error)
        {
            Log.Error($"The save block \"{name}\" makes no sense and is kept beside the new one: {error.Message}");
            Text(name + "~").Value = text;
            data.SetData("");
        }
    }

    /// <summary>Earlier versions have kept blocks in a file of their own, scrambled with the device's identity.</summary>
    void TakeOverEarlierFile()
    {
        var file = new SafeFile(folder.File(EarlierFile)) { BackupPath = folder.File("_" + EarlierFile) };
        foreach (var (name, text) in file.Read(Parse) ?? [])
            if (!Text(name).Exists) Text(name).Value = text;
    }

    /// <summary>It holds two lists: item by item a name and its text.</summary>
    List<(string Name, string Text)> Parse(byte[] bytes)
    {
        var key = Encoding.UTF8.GetBytes(folder.DeviceId);
        for (var i = 0; i < bytes.Length; i++) bytes[i] ^= key[i % key.Length];
        using var content = JsonDocument.Parse(bytes);
        var texts = content.RootElement.GetProperty("_values").EnumerateArray().Select(text => text.GetString() ?? "");
        return [.. content.RootElement.GetProperty("_keys").EnumerateArray().Select(name => name.GetString()!).Zip(texts)];
    }
}
