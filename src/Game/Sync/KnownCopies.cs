using System.IO.Compression;
using System.Text.Json;
using Trillium.Engine;

namespace Trillium.Sync;

/// <summary>The last snapshots of the garden that this device has sent to the cloud or found there, the newest last.</summary>
static class KnownCopies
{
    /// <summary>Several snapshots are kept, because the newest ones may never have arrived in the cloud, or only in another one.</summary>
    const int MaxCopies = 30;

    static readonly Stored<string> compressedCopies = new("cloudCopies", "", StorageScope.Device);

    /// <summary>The initial values of a new garden: the common base of two gardens that share no copy.</summary>
    static readonly Stored<Dictionary<string, string>> initialValues = new("gardenBeginning", [], StorageScope.LocalProgress, AccountJson.Default);

    public static bool HasAny => compressedCopies.Exists;

    static GardenSnapshot[] All
    {
        get
        {
            if (!compressedCopies.Exists) return [];
            try
            {
                using var stream = new BrotliStream(new MemoryStream(Convert.FromBase64String(compressedCopies.Value)), CompressionMode.Decompress);
                return [.. JsonSerializer.Deserialize(stream,
                    AccountJson.Default.DictionaryStringStringArray)!.Select(values => new GardenSnapshot(values))];
            }
            catch (Exception error) when (error is FormatException or InvalidDataException or JsonException)
            {
                Log.Warn($"Cannot read the earlier copies of the progress, so coins spent on another device may come back: {error.Message}");
                return [];
            }
        }
    }

    /// <summary>Returns the last common base of two gardens, or null if this device does not know it.</summary>
    public static GardenSnapshot? FindCommonBase(GardenSnapshot one, GardenSnapshot other)
    {
        // The newest first: in earlier versions of the game, a garden begun after a deletion counted its copies under the same ID from the beginning.
        var copies = All.Reverse().Append(new(initialValues.Value)).Where(copy => copy.Values.Count > 0);
        return copies.FirstOrDefault(copy => copy.IsCommonBaseOf(one, other));
    }

    /// <summary>Returns the snapshot that this garden was when the device last exchanged it, or null if it is unknown.</summary>
    public static GardenSnapshot? FindLastExchanged(GardenSnapshot local) => FindCommonBase(local, local);

    public static void SetInitialValues(GardenSnapshot garden) => initialValues.Value = garden.Values;

    public static void Clear() => compressedCopies.Delete();

    public static void Add(GardenSnapshot garden)
    {
        var copies = All.Where(copy => copy.Hash != garden.Hash).TakeLast(MaxCopies - 1).Append(garden).Select(copy => copy.Values).ToArray();
        var compressed = new MemoryStream();
        using (var stream = new BrotliStream(compressed, CompressionLevel.Fastest))
            // All at once: the compression finds no repetitions across the small parts that the serializer would write.
            stream.Write(JsonSerializer.SerializeToUtf8Bytes(copies, AccountJson.Default.DictionaryStringStringArray));
        compressedCopies.Value = Convert.ToBase64String(compressed.ToArray());
    }
}
