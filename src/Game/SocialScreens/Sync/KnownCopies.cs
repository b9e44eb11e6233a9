using System.IO.Compression;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>The last gardens that this device has sent to the cloud or found there, the newest last. Compressed together, because they hardly
/// differ.</summary>
static class KnownCopies
{
    /// <summary>Enough for copies that never arrived because of a bad connection, and for older versions of the game, which may restore a previous
    /// garden.</summary>
    const int MaxCopies = 12;

    static readonly Stored<string> stored = new("cloudCopies", "", StorageScope.Device);

    /// <summary>The initial values of a new garden, which do not count as gains. Deleted together with the garden.</summary>
    static readonly Stored<Dictionary<string, string>> initialValues = new("gardenBeginning", [], StorageScope.Progress, AccountJson.Default);

    public static bool Any => stored.Exists;

    static GardenSnapshot[] All
    {
        get
        {
            if (!stored.Exists) return [];
            try
            {
                using var text = new BrotliStream(new MemoryStream(Convert.FromBase64String(stored.Value)), CompressionMode.Decompress);
                return [.. JsonSerializer.Deserialize(text,
                    AccountJson.Default.DictionaryStringStringArray)!.Select(values => new GardenSnapshot(values))];
            }
            catch (Exception error) when (error is FormatException or InvalidDataException or JsonException)
            {
                Log.Warn($"Cannot read the previous copies of the garden: {error.Message}");
                return [];
            }
        }
    }

    /// <summary>Returns the last common base of two gardens, or null if this device does not know it.</summary>
    public static GardenSnapshot? FindCommonBase(GardenSnapshot one, GardenSnapshot other) =>
        All.Prepend(new(initialValues.Value)).LastOrDefault(copy => copy.Values.Count > 0 && copy.IsCommonBaseOf(one, other));

    public static void SetInitialValues(GardenSnapshot garden) => initialValues.Value = garden.Values;

    public static void Add(GardenSnapshot garden)
    {
        var copies = All.Where(copy => copy.Hash != garden.Hash).TakeLast(MaxCopies - 1).Append(garden).Select(copy => copy.Values).ToArray();
        var compressed = new MemoryStream();
        using (var text = new BrotliStream(compressed, CompressionLevel.Fastest))
            JsonSerializer.Serialize(text, copies, AccountJson.Default.DictionaryStringStringArray);
        stored.Value = Convert.ToBase64String(compressed.ToArray());
    }
}
