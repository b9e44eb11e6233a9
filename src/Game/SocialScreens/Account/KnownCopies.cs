using System.IO.Compression;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>The gardens that this device has sent or found in the cloud, the latest last. They hardly differ: packed together, all of them take
/// about as much room as one.</summary>
static class KnownCopies
{
    /// <summary>More than are sent in vain while a line is bad. An earlier version of the game may also put a garden of some time ago in the place of
    /// a new one.</summary>
    const int Most = 12;

    static readonly Stored<string> stored = new("cloudCopies", "", Fate.Device);

    /// <summary>What a new garden has: it was not earned. This goes with the garden.</summary>
    static readonly Stored<Dictionary<string, string>> beginning = new("gardenBeginning", [], Fate.Progress, AccountJson.Default);

    public static bool Exist => stored.Exists;

    static Garden[] All
    {
        get
        {
            if (!stored.Exists) return [];
            try
            {
                using var text = new BrotliStream(new MemoryStream(Convert.FromBase64String(stored.Value)), CompressionMode.Decompress);
                return [.. JsonSerializer.Deserialize(text, AccountJson.Default.DictionaryStringStringArray)!.Select(values => new Garden(values))];
            }
            catch (Exception error) when (error is FormatException or InvalidDataException or JsonException)
            {
                Log.Warn($"Former copies of the garden cannot be read: {error.Message}");
                return [];
            }
        }
    }

    /// <summary>What two gardens had in common last; null where this device does not know it.</summary>
    public static Garden? CommonTo(Garden one, Garden other) =>
        All.Prepend(new(beginning.Value)).LastOrDefault(copy => copy.Values.Count > 0 && copy.IsCommonTo(one, other));

    public static void Begin(Garden garden) => beginning.Value = garden.Values;

    public static void Add(Garden garden)
    {
        var copies = All.Where(copy => copy.Print != garden.Print).TakeLast(Most - 1).Append(garden).Select(copy => copy.Values).ToArray();
        var packed = new MemoryStream();
        using (var text = new BrotliStream(packed, CompressionLevel.Fastest))
            JsonSerializer.Serialize(text, copies, AccountJson.Default.DictionaryStringStringArray);
        stored.Value = Convert.ToBase64String(packed.ToArray());
    }
}
