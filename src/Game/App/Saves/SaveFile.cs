using System.Text;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.App;

/// <summary>One file of blocks: their names and their records as JSON, scrambled with the device's identity.</summary>
sealed class SaveFile(DataFolder folder, string name)
{
    static readonly JsonSerializerOptions format = new() { IncludeFields = true };

    readonly SafeFile file = new(folder.File(name)) { BackupPath = folder.File("_" + name) };
    readonly Dictionary<string, ISaveData> blocks = [];
    Dictionary<string, string>? texts;

    /// <summary>The two lists that the file holds, item by item a name and its record.</summary>
    sealed record Content(string[] _keys, string[] _values);

    public void Add(string block, ISaveData data) => blocks[block] = data;

    public void Load()
    {
        texts = file.Read(Parse) ?? [];
        foreach (var (block, data) in blocks) data.SetData(texts.GetValueOrDefault(block, ""));
    }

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
        return content is { _keys: { } keys, _values: { } values } ? keys.Zip(values).ToDictionary() : null;
    }

    /// <summary>Doing it twice undoes it.</summary>
    byte[] Scramble(byte[] bytes)
    {
        var key = Encoding.UTF8.GetBytes(folder.DeviceId);
        for (var i = 0; i < bytes.Length; i++) bytes[i] ^= key[i % key.Length];
        return bytes;
    }
}
