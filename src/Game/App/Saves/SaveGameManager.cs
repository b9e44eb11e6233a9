using System.Text;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.App;

/// <summary>Keeps blocks of values that bring a form of their own: each is one stored text, written together with all other values.</summary>
public sealed class SaveGameManager(DataFolder folder)
{
    const string OldName = "jfqxbmnhutwgeiulrxfmbjcfeav";

    static readonly JsonSerializerOptions format = new() { IncludeFields = true };

    readonly Dictionary<string, ISaveData> blocks = [];
    bool isLoaded;

    /// <summary>The two lists that an old save file holds, item by item a name and its record.</summary>
    sealed record OldContent(string[] _keys, string?[] _values);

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
        TakeOverOldFile();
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
            Text(name).Value = JsonSerializer.Serialize(data.GetData(), format);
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

    /// <summary>Blocks once had a file of their own, scrambled with the device's identity.</summary>
    void TakeOverOldFile()
    {
        var file = new SafeFile(folder.File(OldName)) { BackupPath = folder.File("_" + OldName) };
        if (file.Read(Parse) is not { } old) return;
        foreach (var (name, text) in old._keys.Zip(old._values))
            if (!Text(name).Exists) Text(name).Value = text ?? "";
    }

    OldContent? Parse(byte[] bytes)
    {
        var key = Encoding.UTF8.GetBytes(folder.DeviceId);
        for (var i = 0; i < bytes.Length; i++) bytes[i] ^= key[i % key.Length];
        return JsonSerializer.Deserialize<OldContent>(bytes) is { _keys: not null, _values: not null } content ? content : null;
    }
}
