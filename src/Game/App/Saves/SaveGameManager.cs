using System.Text;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.App;

/// <summary>Keeps blocks of values in a file that only makes sense on this device: their names and their records as JSON, scrambled with
/// the device's identity.</summary>
public sealed class SaveGameManager(DataFolder folder)
{
    const string Name = "jfqxbmnhutwgeiulrxfmbjcfeav";

    static readonly JsonSerializerOptions format = new() { IncludeFields = true };

    readonly SafeFile file = new(folder.File(Name)) { BackupPath = folder.File("_" + Name) };
    readonly Dictionary<string, ISaveData> blocks = [];
    Dictionary<string, string>? texts;

    /// <summary>The two lists that the file holds, item by item a name and its record.</summary>
    sealed record Content(string[] _keys, string?[] _values);

    public static SaveGameManager I => Game.Current.Get(() => new SaveGameManager(Game.Current.Get<DataFolder>()));

    public void RegisterMandatoryData(string name, ISaveData data) => blocks[name] = data;

    /// <summary>Hands every block what was kept of it. Nothing is written before.</summary>
    public void Load()
    {
        texts = file.Read(Parse) ?? [];
        foreach (var (block, data) in blocks) data.SetData(texts.GetValueOrDefault(block, ""));
    }

    /// <summary>Writes what changed; answers whether all of it is safe on the disk now.</summary>
    public bool Save()
    {
        if (!blocks.Values.Any(data => data.DataChanged)) return true;
        if (texts is null) return false;
        foreach (var (block, data) in blocks) texts[block] = JsonSerializer.Serialize(data.GetData(), format);
        try
        {
            file.Write(Scramble(JsonSerializer.SerializeToUtf8Bytes(new Content([.. texts.Keys], [.. texts.Values]))));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The save file could not be written: {error.Message}");
            return false;
        }
        foreach (var data in blocks.Values) data.DataChanged = false;
        return true;
    }

    Dictionary<string, string>? Parse(byte[] bytes)
    {
        var content = JsonSerializer.Deserialize<Content>(Scramble(bytes));
        return content is { _keys: { } keys, _values: { } values } ? keys.Zip(values, (key, value) => (key, value ?? "")).ToDictionary() : null;
    }

    /// <summary>Doing it twice undoes it.</summary>
    byte[] Scramble(byte[] bytes)
    {
        var key = Encoding.UTF8.GetBytes(folder.DeviceId);
        for (var i = 0; i < bytes.Length; i++) bytes[i] ^= key[i % key.Length];
        return bytes;
    }
}
